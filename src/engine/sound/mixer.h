// Adds up all sounds that play. Without a device their time still passes, so that waiting for a sound's end
// works in silence.
#pragma once

#include "engine/sound/sound.h"

namespace engine {

class Mixer {
 public:
  static constexpr int kRate = 44100;

  // A number for the calls below. Many of one sound that begin within a moment are heard as one: they have
  // the same number, and it ends when all of them have stopped it.
  static int Start(const Ref<AudioClip>& clip, float volume, bool loop);
  static void Stop(int voice);
  static void SetVolume(int voice, float volume);
  static bool IsPlaying(int voice);
  static bool Hears(std::string_view file);  // it is heard now, whoever plays it
  static void Close();                       // silence, and the device is free again

  // The next samples, two channels; by the device, and by tests.
  static void Mix(int16_t* out, int count);
};

}  // namespace engine
