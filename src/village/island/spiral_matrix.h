// The cells of the grid from the middle outwards, for whoever looks for the nearest one.
#pragma once

#include <vector>

#include "engine/geometry.h"

namespace game {

class SpiralMatrix {
 public:
  static constexpr int kCount = 1600, kMiddle = 19;
  static const SpiralMatrix& instance();
  // The index-th cell of a walk that starts at offx,offy. Cells may lie outside the grid.
  engine::Vec2 GetGrid(int index, int offx, int offy) const;

 private:
  SpiralMatrix();
  std::vector<int> intList;  // gx and gy by turns
};

}  // namespace game
