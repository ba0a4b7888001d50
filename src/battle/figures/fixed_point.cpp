/*
 * Divides and takes roots of numbers counted in 64ths, and moves a dodging fighter out and back at
 * a steady pull.
 */
#include "battle/figures/fixed_point.h"

#include <algorithm>

#include "core/game.h"

namespace game {

int QVMathFP::div(int i, int j) {
  // Widened to 64 bits because i * 64 can overflow an int; j must not be 0. 3 by 2 is 192 * 64 /
  // 128 = 96, or 1.5.
  return int(std::clamp<int64_t>(int64_t(i) * ONE / j, MIN_VALUE, MAX_VALUE));
}

int QVMathFP::sqrt(int n, int steps) {
  if (n == 0) return 0;
  int x = (n + ONE) >> 1;
  // Newton's method: for 4, which is 256, x goes 160, 131, 128, and 128 is 2.
  for (int i = 0; i < steps; ++i) x = (x + div(n, x)) >> 1;
  return x;
}

void GuiJiTanHuang::Init(float startPos, int speedStartFP, int acceleration) {
  oldPos = startPos;
  posFP = QVMathFP::ToFP(int(startPos));
  speedFP = speedStartFP;
  aFP = acceleration;
  dx = speedStartFP > 0 ? 1 : -1;
}

bool GuiJiTanHuang::Update() {
  posFP += speedFP;
  speedFP += aFP;
  auto at = float(GetPos());
  if (dx == 1 ? oldPos < at : oldPos > at) return false;
  // The last step usually overshoots, so the position is set back to the start.
  posFP = QVMathFP::ToFP(int(oldPos));
  return true;
}

}  // namespace game
