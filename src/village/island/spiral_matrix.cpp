/*
 * Walks a square spiral once, keeps its cells, and shifts them to whatever start is asked for.
 */
#include "village/island/spiral_matrix.h"

namespace game {

const SpiralMatrix& SpiralMatrix::instance() {
  static const SpiralMatrix matrix;
  return matrix;
}

SpiralMatrix::SpiralMatrix() {
  constexpr int kWays[4][2] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
  int x = kMiddle, y = kMiddle;
  intList = {x, y};
  for (int run = 0; intList.size() < kCount * 2; ++run) {
    // Runs are 1, 1, 2, 2, 3, 3 steps long: from 19,19 to 19,20, then 20,20, then 20,19 and 20,18.
    for (int step = run / 2 + 1; step > 0 && intList.size() < kCount * 2; --step) {
      x += kWays[run % 4][0];
      y += kWays[run % 4][1];
      intList.insert(intList.end(), {x, y});
    }
  }
}

engine::Vec2 SpiralMatrix::GetGrid(int index, int offx, int offy) const {
  size_t at = size_t(index) * 2;
  return {float(offx - kMiddle + intList.at(at)), float(offy - kMiddle + intList.at(at + 1))};
}

}  // namespace game
