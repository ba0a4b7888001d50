// The microphone. One recording at a time, of one channel.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

struct Recorder {
  static bool Start(int rate);         // false without a microphone
  static std::vector<int16_t> Stop();  // what was heard; empty when nothing ran
};

}  // namespace engine
