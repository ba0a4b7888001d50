// Small sound components that templates carry.
#pragma once

#include "core/game.h"
#include "engine/sound/sound.h"

namespace engine {
class Button;
}

namespace game {

// One of several clips, chosen by number; silent when the player has switched sounds off.
class SoundEffectGroup : public Component {
  TYPE(SoundEffectGroup, Component)
  FIELD(audioClips, List<Ref<AudioClip>>);
  void SetAudioClip(int index);  // the nearest one there is
  void Play(int index);
  void Created() override;
  void Frame() override;

 private:
  Ptr<AudioSource> audioSource;
};

// What a click of this button sounds like, in place of the usual click; silent without a clip.
class ButtonClickSFX : public Component {
  TYPE(ButtonClickSFX, Component)
  FIELD(button, Ptr<Button>);  // the node's own unless set
  FIELD(audioClip, Ref<AudioClip>);
  void Started() override;
};

// Music for as long as nothing else is asked for.
class BackgroundAudio : public Component {
  TYPE(BackgroundAudio, Component)
  FIELD(clip, Ref<AudioClip>);
  void Enabled() override;
};

}  // namespace game
