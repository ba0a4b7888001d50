// The dungeons of one area at one of three difficulties, with the stars won there and the reward for all of
// them. It slides in over the world map, which shows the area beside it.
//
//   DunAreaNewUI::Show({}, 301, 0, 5, {});
#pragma once

#include <functional>

#include "dungeons/areas/dungeon_rows.h"
#include "engine/widgets/dropdown.h"

namespace game {

class SD_DunDiff;
class TaskCondition;

class DunAreaNewUI : public Component {
  TYPE(DunAreaNewUI, Component)
  static constexpr const char* UI_PATH = "UI/DunArea/DunAreaNewUI";
  using Callback = std::function<void()>;
  using Done = std::function<void(DunAreaNewUI*)>;
  FIELD(listView_副本, Ptr<ListView>);
  FIELD(areaName, Ptr<Text>);
  FIELD(stars, Ptr<Text>);
  FIELD(reward, Ptr<Node>);  // not yet, to be taken, taken
  FIELD(starsReward, Ptr<Text>);
  FIELD(starsReward2, Ptr<Text>);
  FIELD(dropdown, Ptr<Dropdown>);
  Ref<Sprite> bgSprite;
  int dunDiff = 0;  // that is shown
  int areaId = 301, targetDunId = 30103, targetDiff = 0;
  int preCalcTimes = 5;
  Ref<TaskCondition> taskConditionDun;  // that leads the player; may be none
  DungeonRows datas_普通副本, datas_精英副本, datas_传奇副本;

  // `done` is called at once, before the lists are made; `onComplete` when the player closes the screen.
  static DunAreaNewUI* Show(const Done& done, int areaId, int targetDunId, int preCalcTimes,
                            Callback onComplete);
  void ShowDunDiff(int dunId, int diff);  // -1: the difficulty that is shown
  void RefreshArea(int add);              // a neighbour, if it is open
  Ref<SD_DunDiff> GetStar3Reward() const;
  enum class StarReward { NotYet, Ready, Taken };  // for all stars of an area
  static StarReward GetStarReward(int areaId, int diff);

  ACTION(DropdownClick, int idx);
  ACTION(On副本Click, DunAreaNewListItem* row);
  ACTION(On领体力不能领Click);
  ACTION(On领体力可以领Click);
  ACTION(On领取体力已领取);
  ACTION(Btn_关闭);

  void Started() override;
  void Enabled() override;
  void Disabled() override { needRefresh = true; }
  void Frame() override;

 private:
  void Refresh();
  void RefreshList();
  const DungeonRows& Rows() const;
  void ScrollLater(int dunId);
  void ShowStars();
  void OnTask();

  Callback onComplete;
  bool canBack = false, needRefresh = false;
  int nextDunId = 0;   // to be shown once the list is seen again
  int openRecord = 0;  // open dungeons when the lists were made
  int timer = 7;
};

}  // namespace game
