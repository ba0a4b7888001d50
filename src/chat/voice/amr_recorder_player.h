// Records speech into a file and plays such files, one of each at a time.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct AmrRecorderPlayer {
  static bool IsRecording();
  static bool StartRecord(const String& filename, int maxTime);  // false without a microphone
  static bool StopRecord();                                      // false when nothing was written
  static bool IsPlaying();
  static bool Play(const String& filename);
  static void Stop();
};

}  // namespace game
