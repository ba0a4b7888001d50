/*
 * Records from the default microphone into SDL's own queue, as no callback is given, and empties
 * that queue when stopped; a static device number, 0 while nothing is recorded, is the only state.
 */
#include "engine/sound/recorder.h"

#include <SDL.h>

#include "engine/log.h"

namespace engine {

static SDL_AudioDeviceID microphone = 0;

bool Recorder::Start(int rate) {
  // A recording that still runs is ended and its samples are dropped.
  Stop();
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_S16SYS;
  wanted.channels = 1;
  wanted.samples = 1024;
  bool hasSound = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (hasSound) microphone = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (!microphone) {
    LogInfo("no microphone: ", SDL_GetError());
    if (hasSound) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  SDL_PauseAudioDevice(microphone, 0);
  return true;
}

std::vector<int16_t> Recorder::Stop() {
  if (!microphone) return {};
  SDL_PauseAudioDevice(microphone, 1);
  std::vector<int16_t> heard(SDL_GetQueuedAudioSize(microphone) / sizeof(int16_t));
  // Shrinks the list to what was really copied out.
  heard.resize(SDL_DequeueAudio(microphone, heard.data(), Uint32(heard.size() * sizeof(int16_t))) /
               sizeof(int16_t));
  SDL_CloseAudioDevice(microphone);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  microphone = 0;
  return heard;
}

}  // namespace engine
