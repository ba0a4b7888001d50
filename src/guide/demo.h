// Does what the guide asks, as an obedient newcomer would, when nobody sits at the client.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/game.h"
#include "engine/geometry.h"

namespace game {

struct GuideTouch {
  Vec2 from, to;  // in the world; the same for a tap
};
// What the guide, a dialogue or a new pet waits for; none while the player has nothing to do.
std::optional<GuideTouch> NextTouch();

// What the player sees: the island, or the names of what is open.
bool IsOnIsland();
std::string OpenScreens();

class DemoPlayer {
 public:
  void Frame();  // before each frame of the game

 private:
  std::vector<Vec2> way_;  // of the finger that is down, the next point last
  int rest_ = 0;           // frames until the next touch
};

}  // namespace game
