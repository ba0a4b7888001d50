/*
 * Reads WAV bytes into clips and lets a component play them. The bytes are checked before SDL
 * parses them and converted once on loading, so that the mixer can add samples without asking for
 * their format. A source holds just the number of its current voice, 0 for none; the voice itself
 * lives in the mixer.
 */
#include "engine/sound/sound.h"

#include <SDL.h>

#include <algorithm>

#include "engine/log.h"
#include "engine/sound/mixer.h"

namespace engine {

// Whether the parts of a WAV lie inside its bytes, and hold plain samples: the system's reader believes the
// sizes that a file names.
static bool IsSafeSound(std::string_view bytes) {
  // Little-endian: the bytes 44 AC 00 00 make 0xAC44, which is 44100. The caller checks that they
  // are there.
  auto number = [&](size_t at, int length) {
    uint32_t made = 0;
    for (int i = length; i-- > 0;) made = made << 8 | uint8_t(bytes[at + size_t(i)]);
    return made;
  };
  if (bytes.size() < 12 || !bytes.starts_with("RIFF") || bytes.substr(8, 4) != "WAVE") return false;
  bool isPlain = false;
  for (size_t at = 12; bytes.size() - at >= 8;) {
    std::string_view name = bytes.substr(at, 4);
    size_t length = number(at + 4, 4), room = bytes.size() - at - 8;
    if (length > room) return false;
    // The first "data" part ends the walk, so "fmt " has to come before it.
    if (name == "data") return isPlain;
    if (name == "fmt ") {
      constexpr uint32_t kWhole = 1, kFloat = 3, kLeastRate = 4000, kMostRate = 192000;
      if (length < 16) return false;
      uint32_t format = number(at + 8, 2), channels = number(at + 10, 2), rate = number(at + 12, 4);
      isPlain = (format == kWhole || format == kFloat) && channels >= 1 && channels <= 8 &&
                rate >= kLeastRate && rate <= kMostRate;
    }
    // Parts are padded to even length: one of 5 bytes moves on by 8 + 6. The limit keeps at within
    // the bytes when the last pad is missing; beyond them the unsigned subtraction in the loop's
    // condition would wrap.
    at += 8 + std::min(room, length + length % 2);
  }
  return false;
}

static Ref<Object> ReadClip(const String& key, std::string& bytes) {
  if (!IsSafeSound(bytes)) {
    LogError(key, ": no sound that can be read");
    return nullptr;
  }
  SDL_AudioSpec spec;
  uint8_t* data = nullptr;
  uint32_t size = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, &spec, &data, &size)) {
    LogError(key, ": ", SDL_GetError());
    return nullptr;
  }
  auto clip = New<AudioClip>();
  SDL_AudioCVT change;
  if (SDL_BuildAudioCVT(&change, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, Mixer::kRate) < 0) {
    LogError(key, ": ", SDL_GetError());
  } else {
    change.len = int(size);
    // SDL converts in place, and the data may grow up to len_mult times on the way.
    std::vector<uint8_t> room(size_t(size) * size_t(std::max(1, change.len_mult)));
    std::copy(data, data + size, room.begin());
    change.buf = room.data();
    if (change.needed)
      SDL_ConvertAudio(&change);
    else
      change.len_cvt = change.len;
    auto* samples = reinterpret_cast<const int16_t*>(room.data());
    clip->samples.assign(samples, samples + change.len_cvt / 2);
  }
  SDL_FreeWAV(data);
  return clip;
}

REGISTER(AudioClip, "AudioClip")
LOADER(AudioClip, ReadClip)
REGISTER(AudioSource, "AudioSource")

float AudioClip::Duration() const {
  // 88200 samples are 44100 pairs, one second.
  return float(samples.size() / 2) / Mixer::kRate;
}

void AudioSource::Play() {
  Stop();
  if (clip) voice_ = Mixer::Start(clip, mute ? 0 : volume, loop);
}

void AudioSource::Stop() {
  Mixer::Stop(voice_);
  voice_ = 0;
}

bool AudioSource::IsPlaying() const {
  return Mixer::IsPlaying(voice_);
}

void AudioSource::PlayOnce(const Ref<AudioClip>& sound, float loudness) {
  // The number is not kept, so neither Stop nor a later change of volume reaches this sound.
  if (sound && !mute) Mixer::Start(sound, volume * loudness, false);
}

void AudioSource::Enabled() {
  if (playOnEnable) Play();
}
void AudioSource::Frame() {
  // Muting only sets the volume to 0; the clip runs on and is heard further along when unmuted.
  if (voice_) Mixer::SetVolume(voice_, mute ? 0 : volume);
}
void AudioSource::Disabled() {
  Stop();
}

}  // namespace engine
