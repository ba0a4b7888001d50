// Rewards for newcomers who reach a level within some days: a pet and diamonds each.
#pragma once

#include "data/seeds/activities.h"
#include "ui/pets/pet_icon.h"

namespace game {

class LevelRushRewardListitem;

class LevelRush : public Component {
  TYPE(LevelRush, Component)
  FIELD(info, Ptr<Text>);
  FIELD(items, List<Ptr<LevelRushRewardListitem>>);
  static void Show();
  void Started() override;
  void Refresh();
  ACTION(RemoveUI);
};

class LevelRushRewardListitem : public Component {
  TYPE(LevelRushRewardListitem, Component)
  // Also the pages of the switcher.
  enum class State { 未达标, 可领取, 已领取, 进行中 };
  FIELD(petIconUI, Ptr<PetIconUI>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(leveRush, Ptr<LevelRush>);
  FIELD(textTime, Ptr<Text>);
  State state = State::未达标;
  void SetData(const Ref<SD_LevelRush>& row);
  void Frame() override;
  ACTION(Btn_领取);

 private:
  void ShowState();
  Ref<SD_LevelRush> data;
  int endTime = 0;
};

}  // namespace game
