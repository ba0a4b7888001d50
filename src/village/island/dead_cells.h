// The cells in the corners of a smaller island on which nothing can stand.
#pragma once

namespace game {

struct IslandForbiddenZoneInfo {
  static bool IsDeadGrid(int x, int y);
};

}  // namespace game
