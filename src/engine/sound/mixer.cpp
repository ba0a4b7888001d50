#include "engine/sound/mixer.h"

#include <SDL.h>

#include <algorithm>
#include <mutex>

#include "engine/log.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

struct Voice {
  int number;
  Ref<AudioClip> clip;
  size_t at = 0;
  float volume = 1;
  bool loop = false;
  bool done = false;
  double started = 0;  // real time
  int holders = 1;     // of its number
};

// The device's thread reads the voices; only the main thread adds and removes them, since it owns the clips.
std::mutex mutex;
std::vector<Voice>& Voices() {
  static auto* voices = new std::vector<Voice>;
  return *voices;
}
int lastNumber = 0;
SDL_AudioDeviceID device = 0;
bool tried = false, hasSound = false;
double nextTry = -1;  // real time; only after a device was lost

void Fill(void*, uint8_t* bytes, int size) {
  Mixer::Mix(reinterpret_cast<int16_t*>(bytes), size / 2);
}

void CloseDevice() {
  if (device) SDL_CloseAudioDevice(device);
  if (hasSound) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  device = 0;
  tried = hasSound = false;
}

// The system's sound server may end and come back. What was connected to it then stays silent and has to be
// opened again, with the same driver: another one could take the sound card from a server that is just
// starting.
void LeaveLostDevice() {
  constexpr double kPause = 2;  // seconds
  double now = Clock::RealTime();
  if (device && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
    SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
  } else if (device || nextTry < 0 || now < nextTry) {
    return;
  }
  nextTry = now + kPause;
  CloseDevice();
}

void OpenDevice() {
  LeaveLostDevice();
  if (tried) return;
  tried = true;
  SDL_AudioSpec wanted{};
  wanted.freq = Mixer::kRate;
  wanted.format = AUDIO_S16SYS;
  wanted.channels = 2;
  wanted.samples = 1024;
  wanted.callback = Fill;
  hasSound = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (hasSound) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!device) return LogInfo("no sound: ", SDL_GetError());
  nextTry = -1;
  SDL_PauseAudioDevice(device, 0);
}

void DropDone() {
  std::erase_if(Voices(), [](const Voice& voice) {
    bool over = !device && !voice.loop && Clock::RealTime() - voice.started >= voice.clip->Duration();
    return voice.done || over;
  });
}

Voice* FindVoice(int number) {
  for (Voice& voice : Voices()) {
    if (voice.number == number && !voice.done) return &voice;
  }
  return nullptr;
}

// Ten of the same would be ten times as loud, so they share a voice.
Voice* FindJustBegun(const Ref<AudioClip>& clip, float volume) {
  constexpr double kMoment = 0.05;
  for (Voice& voice : Voices()) {
    bool isSame = voice.clip == clip && voice.volume == volume && !voice.loop && !voice.done;
    if (isSame && Clock::RealTime() - voice.started < kMoment) return &voice;
  }
  return nullptr;
}

}  // namespace

int Mixer::Start(const Ref<AudioClip>& clip, float volume, bool loop) {
  OpenDevice();
  std::lock_guard lock(mutex);
  DropDone();
  if (clip->samples.empty()) return 0;
  if (Voice* same = loop ? nullptr : FindJustBegun(clip, volume)) {
    ++same->holders;
    return same->number;
  }
  Voices().push_back({++lastNumber, clip, 0, volume, loop, false, Clock::RealTime()});
  return lastNumber;
}

void Mixer::Stop(int number) {
  if (number == 0) return;
  std::lock_guard lock(mutex);
  Voice* voice = FindVoice(number);
  if (voice && --voice->holders == 0) voice->done = true;
  DropDone();
}

void Mixer::SetVolume(int number, float volume) {
  OpenDevice();  // music may play on for hours without a new sound
  std::lock_guard lock(mutex);
  if (Voice* voice = FindVoice(number)) voice->volume = volume;
}

bool Mixer::IsPlaying(int number) {
  if (number == 0) return false;
  std::lock_guard lock(mutex);
  DropDone();
  return FindVoice(number) != nullptr;
}

bool Mixer::Hears(std::string_view file) {
  std::lock_guard lock(mutex);
  DropDone();
  return std::ranges::any_of(Voices(), [&](const Voice& voice) { return voice.clip->path == file; });
}

void Mixer::Close() {
  CloseDevice();
  SDL_ResetHint(SDL_HINT_AUDIODRIVER);  // another driver may be asked for next time
  nextTry = -1;
  std::lock_guard lock(mutex);
  Voices().clear();
}

void Mixer::Mix(int16_t* out, int count) {
  static std::vector<float> sum;
  sum.assign(size_t(count), 0);
  std::lock_guard lock(mutex);
  for (Voice& voice : Voices()) {
    const std::vector<int16_t>& samples = voice.clip->samples;
    for (int i = 0; i < count && !voice.done; ++i) {
      sum[size_t(i)] += float(samples[voice.at]) * voice.volume;
      if (++voice.at < samples.size()) continue;
      voice.at = 0;
      voice.done = !voice.loop;
    }
  }
  for (int i = 0; i < count; ++i) out[i] = int16_t(Clamp(sum[size_t(i)], -32768, 32767));
}

}  // namespace engine
