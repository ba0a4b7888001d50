// Where pets live and earn gold, up to a cap.
#pragma once

#include "ui/pets/wandering.h"
#include "village/buildings/working_building.h"

namespace game {

class BuildingLogic_Habitat : public WorkingBuilding {
  TYPE(BuildingLogic_Habitat, WorkingBuilding)
  enum BuildingHabitatState {
    Habitat_STATE_初始化,
    Habitat_STATE_招工,  // nobody works here
    Habitat_STATE_生长过程,
    Habitat_STATE_可以分红了  // full
  };
  int outputMoney = 0;  // as of the last look, once a second

  void DoAddPetSkin();  // the figures of those who live here
  void DoOnClick_DengDaiZhaoGong() { OpenMenu(); }
  void DoOnClick_ShouQian();              // collects
  void HttpCallback_收获回调(int money);  // it was collected elsewhere
  void Callback_巢穴设置界面返回() { DoAddPetSkin(); }
  void Callback_BackFromOptionView() { DoAddPetSkin(); }  // the older window
  void CreateSkin(bool) override { DoAddPetSkin(); }

 protected:
  int FirstWork() const override { return Habitat_STATE_生长过程; }
  void EnterWork() override;
  void CheckWork() override;
  void TapAtWork() override;
  void MakeWorkIcon() override;
  Buttons MenuButtons() const override;

 private:
  bool HasWorkers() const;
  void RefreshMenu();
  double lastChenkMoneyTime = -10;
};

// Makes a figure wander about the ground of its home.
class PetOnBuilding : public Component {
  TYPE(PetOnBuilding, Component)
  int species = 0;
  void Setting(const TD_Building& home, int shown);
  bool Moving() const { return moving_; }
  void SetMoving(bool moving);  // else it stands where it is
  void FixedStep() override;

 private:
  Wandering walk_;
  bool moving_ = false;
};

}  // namespace game
