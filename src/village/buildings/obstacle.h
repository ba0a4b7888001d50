// A tree or a rock that came with the island, to be cleared away.
#pragma once

#include "village/buildings/working_building.h"

namespace game {

class BuildingLogic_Obstacle : public WorkingBuilding {
  TYPE(BuildingLogic_Obstacle, WorkingBuilding)
  enum BuildingObstacleState {
    Obstacle_STATE_生长过程,
    Obstacle_STATE_拆除时间槽,
    Obstacle_STATE_等待拆除确认
  };

  void Clear();                  // asks for the price, and begins
  static bool IsLimitReached();  // the player can clear no more at the same time
  void DoOnClick_指令拆除确认();

 protected:
  void EnterWork() override;
  void CheckWork() override;
  void TapAtWork() override;
  void MakeWorkIcon() override;

 private:
  void 发送拆除指令前强转到时间槽状态();
  void Wobble();
  static void StandAgain(TD_Building& tree);
  bool IsTimeUp() const;
  void FrightenBirds();
  int taps_ = 0;
  double lastTap_ = 0;
};

}  // namespace game
