// A door to another part of the game.
#pragma once

#include "village/buildings/working_building.h"

namespace game {

class BuildingLogic_Admin : public WorkingBuilding {
  TYPE(BuildingLogic_Admin, WorkingBuilding)
  enum BuildingAdminState { Admin_STATE_生长过程 };

 protected:
  void MyOnPointerClick() override;
  void CheckWork() override;
  void TapAtWork() override { OpenMenu(); }
  Buttons MenuButtons() const override;
};

}  // namespace game
