// What all kinds share once they are built: steps of their own work, and a menu with their level.
#pragma once

#include "village/buildings/building_logic.h"
#include "village/menu/pop_menu.h"

namespace game {

class WorkingBuilding : public BuildingLogic {
  TYPE(WorkingBuilding, BuildingLogic)
  static constexpr int kNone = -1;
  int curSubState = 0, nextSubState = 0;  // each kind has its own

  bool initBuildingState() override;
  void MyUpdate() override;
  void PopMenuOnClosedEvenHandler() override {}
  void MyOnPointerClick() override;
  void MakeHeadIcon() override;

 protected:
  virtual int FirstWork() const { return 0; }  // once it is confirmed
  virtual void EnterWork() {}
  virtual void CheckWork() {}
  virtual void TapAtWork() {}
  virtual void MakeWorkIcon() {}
  virtual Buttons MenuButtons() const { return {}; }  // of what it does now

  void OpenMenu();  // with these; others come when it does something else meanwhile

  String LevelLine() const;  // with a line break; empty for kinds without levels
  void ShowUpgradePrice(int gold);
  Buttons WithUpgrade(Buttons buttons) const;  // and the way to the next level, where there is one

 private:
  Ptr<PopMenu> menu_;  // that was opened so
};

}  // namespace game
