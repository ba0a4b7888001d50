#include "village/effects/sway.h"

#include <cmath>
#include <numbers>

#include "engine/tree/node.h"
#include "engine/tree/stage.h"

namespace game {

REGISTER(Sway, "Sway")

// Neighbours do not move in step. After days the clock is too large for a float.
void Sway::Frame() {
  float length = std::max(seconds, 0.1f);
  float turns = float(std::fmod(Clock::Time(), length)) / length + home_.x / 700 + home_.y / 300;
  Owner().SetPosition(home_ + way * std::sin(turns * 2 * std::numbers::pi_v<float>));
}

}  // namespace game
