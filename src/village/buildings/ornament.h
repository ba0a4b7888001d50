// A decoration, or a piece of fence that joins its neighbours.
#pragma once

#include "village/buildings/working_building.h"

namespace game {

class BuildingLogic_Ornament : public WorkingBuilding {
  TYPE(BuildingLogic_Ornament, WorkingBuilding)
  enum BuildingOrnamentState { Ornament_STATE_生长过程 };

  void SetH(bool left, bool right);  // the rails to the posts behind it
  void RefreshSkinWhenEditting() override { SetH(false, false); }
  void PopMenuOnClosedEvenHandler() override { MakeHeadIcon(); }
  void ShowDetail(bool isShow) override;

 protected:
  void CheckWork() override;
  void TapAtWork() override;

 private:
  Ref<SD_Building> Next() const;  // what it becomes; none when it stays what it is
};

}  // namespace game
