// The first game pad, as of this frame; at rest while there is none.
#pragma once

#include "engine/geometry.h"

namespace engine {

class Pad {
 public:
  // By their places on the pad, whatever its maker prints on them.
  enum Button { South, East, West, North, LeftShoulder, RightShoulder, Up, Right, Down, Left, kButtons };
  static Vec2 Stick();  // the left one, each axis from -1 to 1, y is up; 0,0 at rest
  static bool IsHeld(Button button);
  static bool WentDown(Button button);
  static bool WentUp(Button button);

  static void ReadFrame();  // by the input's own step
};

}  // namespace engine
