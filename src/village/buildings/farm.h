// A field: sown, growing, ripe.
#pragma once

#include <functional>

#include "village/buildings/working_building.h"

namespace game {

class SD_Crop;

class BuildingLogic_Farm : public WorkingBuilding {
  TYPE(BuildingLogic_Farm, WorkingBuilding)
  enum BuildingFramState {
    Farm_STATE_初始化,
    Farm_STATE_等待播种,
    Farm_STATE_生长过程,
    Farm_STATE_可以收获了
  };

  void DoOnClick_DengDaiBozhong() { OpenMenu(); }
  void DoOnClick_ShouCai();             // harvests
  void HttpCallback_收庄稼(int count);  // it was harvested elsewhere
  void Callback_BoZhongFast();          // what was sown last, here
  static void Callback_BoZhongAll();    // and on every empty field
  // Asks for the price; `planted` runs when the server has agreed.
  void Plant(const SD_Crop& crop, std::function<void()> planted = {});
  void Set岛特效(bool isShow);  // ripe crops sway
  void CreateSkin(bool) override { DoAddCropSkin(); }

 protected:
  int FirstWork() const override { return Farm_STATE_生长过程; }
  void EnterWork() override;
  void CheckWork() override;
  void TapAtWork() override;
  void MakeWorkIcon() override;
  Buttons MenuButtons() const override;

 private:
  void 发送播种指令前强转到生长过程(const SD_Crop& crop);
  void DoAddCropSkin();
  void Init生成过程();
  void Make麦浪效果();
  void CropsGoDie();
  void RefreshGrowth(int remaining);
  void StandStill();

  // Until the sowing is answered: the harvest's answer still says that the field is empty.
  int sown_ = 0, ripeAt_ = 0;
};

}  // namespace game
