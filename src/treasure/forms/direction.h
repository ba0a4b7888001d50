// Arrows around the marker where the road forks.
#pragma once

#include <functional>

#include "treasure/model/stage.h"
#include "ui/effects/animations.h"

namespace game {

// Made by Show as a copy for one fork, and gone once a way is chosen.
class SelectDirect : public IAnimationEffect {
  TYPE(SelectDirect, IAnimationEffect)
  FIELD(trsBtn_N, Ptr<Node>);
  FIELD(trsBtn_S, Ptr<Node>);
  FIELD(trsBtn_E, Ptr<Node>);
  FIELD(trsBtn_W, Ptr<Node>);
  // The callback gets steps back unchanged; the direction is read from CurStage().player.direct,
  // which is set before the call.
  static void Show(std::function<void(int)> callback, const std::vector<TreasureMapNextGridInfo>& ways,
                   int steps);
  ACTION(Btn_N) { Choose(DIRECT_N); }
  ACTION(Btn_S) { Choose(DIRECT_S); }
  ACTION(Btn_E) { Choose(DIRECT_E); }
  ACTION(Btn_W) { Choose(DIRECT_W); }
  void LateFrame() override;

 private:
  void Choose(int direct);
  std::function<void(int)> callback_removed;
  int steps = 0;
};

}  // namespace game
