// What the trade station shows on the island: its ship while the caravan is at home, and the time until it
// returns.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class CustomTradeLogic : public Component {
  TYPE(CustomTradeLogic, Component)
  static inline Ptr<CustomTradeLogic> instance;  // of the island that is shown
  void 刷新船();                                 // after a caravan was sent
  void Enabled() override { instance = this; }
  void Frame() override;
  void LateFrame() override;
  void Destroyed() override;

 private:
  void Enter(int state);
  void ShowShip();
  int curState = -1;  // as DataManager_Trade::GetTradeState
  int oldNPCID = 0;
};

}  // namespace game
