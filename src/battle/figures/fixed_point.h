// Whole numbers that count in 64ths, and the spring on which a dodging fighter moves.
#pragma once

#include <cstdint>

#include "engine/object/object.h"

namespace game {

struct QVMathFP {
  static constexpr int BITS = 6, ONE = 64, MASK = 63, FIX = 6, PI = 201;
  static constexpr int MAX_VALUE = INT32_MAX, MIN_VALUE = INT32_MIN;

  static int ToFP(int n) { return n * ONE; }
  static int ToFPEX(int n, int thousandths) { return ToFP(n) + ToFP(thousandths) / 1000; }
  static int ToInt(int nFP) { return nFP >> BITS; }
  static int div(int i, int j);  // the nearest that fits
  static int sqrt(int n, int steps = 16);
  static int GetShakePos(int offsetMax, int direct, int timerMax, int timer) {
    return timer * (direct < 0 ? -offsetMax : offsetMax) / timerMax;
  }
};

// Leaps away from where it starts, slows down and comes back.
class GuiJiTanHuang : public engine::Object {
 public:
  float oldPos = 0;
  int posFP = 0, speedFP = 0, aFP = 0;
  int dx = 0;  // which way it leaps

  void Init(float startPos, int speedStartFP, int acceleration);
  bool Update();  // one step; true when it is back
  int GetPos() const { return QVMathFP::ToInt(posFP); }
};

}  // namespace game
