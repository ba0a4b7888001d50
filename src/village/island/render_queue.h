// What stands in front of what: buildings further down the screen cover those behind them, and their icons
// too.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/tree/node.h"

namespace game {

struct RenderQueueSetting {
  // By the records, or by where buildings are shown while one is dragged. Also joins fences with their
  // neighbours.
  static void RefreshrRenderQueue(bool baseOnData);
  // Joins only the given pieces with each other.
  static void 链接给定栅栏(const std::vector<Ptr<Node>>& trsList);
};

}  // namespace game
