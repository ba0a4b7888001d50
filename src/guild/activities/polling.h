// When a screen that follows what other members do asks the server again.
#pragma once

#include <limits>

#include "core/game.h"
#include "engine/tree/stage.h"

namespace game {

struct Polling {
  static constexpr int UPDATE_TIME_SPAN = 15;  // seconds after each answer
  static constexpr double kNever = std::numeric_limits<double>::max();
  double nextUpdateTime = 0;  // of the real-time clock

  bool IsDue() const { return Clock::RealTime() > nextUpdateTime; }
  void Pause() { nextUpdateTime = kNever; }  // until an answer
  void Now() { nextUpdateTime = 0; }
  void Later() { nextUpdateTime = Clock::RealTime() + UPDATE_TIME_SPAN; }
};

}  // namespace game
