// Records speech into a file and plays what such files hold, one of each at a time.
#pragma once

#include <cstdint>
#include <vector>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct AmrRecorderPlayer {
  static bool IsRecording();
  static bool StartRecord(const String& filename, int maxTime);  // false without a microphone
  static bool StopRecord();                                      // false when nothing was written
  static bool IsPlaying();
  static bool Play(const std::vector<uint8_t>& file);  // what such a file holds
  static void Stop();
};

}  // namespace game
