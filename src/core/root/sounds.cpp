/*
 * Plays small sounds through components on nodes. A start-up listener gives button clicks the
 * usual sound, but steps aside where the button's node has a ButtonClickSFX, which adds its own
 * click handler instead.
 */
#include "core/root/sounds.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/root/static_root.h"
#include "engine/widgets/button.h"
#include "engine/widgets/clicks.h"

namespace game {

REGISTER(SoundEffectGroup, "SoundEffectGroup")
REGISTER(ButtonClickSFX, "ButtonClickSFX")
REGISTER(BackgroundAudio, "BackgroundAudio")

void SoundEffectGroup::Created() {
  audioSource = Owner().GetOrAdd<AudioSource>();
}

void SoundEffectGroup::SetAudioClip(int index) {
  // With three clips, 7 picks the last and -1 the first; an empty list leaves the clip alone.
  if (audioClips.Count() > 0) audioSource->clip = audioClips[std::clamp(index, 0, audioClips.Count() - 1)];
}

void SoundEffectGroup::Play(int index) {
  SetAudioClip(index);
  // Brings mute up to date before the sound starts, not a frame later.
  Frame();
  audioSource->Play();
}

void SoundEffectGroup::Frame() {
  audioSource->mute = !GameUtil::IsSoundOn();
}

void ButtonClickSFX::Started() {
  if (!button) button = Get<Button>();
  Ref<AudioClip> clip = audioClip;
  if (button && clip) button->onClick.Add([clip] { GameUtil::PlaySound(clip); });
}

static const bool clicksAreHeard = [] {
  HearClicks([](const Button& button) {
    if (!button.Owner().Get<ButtonClickSFX>()) GameUtil::PlaySound(Load<AudioClip>("Sounds/click.wav"));
  });
  return true;
}();

void BackgroundAudio::Enabled() {
  GameUtil::PlaySoundBackground(clip);
}

}  // namespace game
