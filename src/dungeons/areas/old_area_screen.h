// An earlier form of the area's screen: a window of its own, at normal difficulty, with ordinary dungeons and
// those of heroes side by side.
#pragma once

#include <functional>

#include "dungeons/areas/dungeon_rows.h"
#include "engine/draw/image.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_figure.h"

namespace game {

class TaskCondition;

class DunArearDunItemUI : public ListRow<DunArearDunItemData> {
  TYPE(DunArearDunItemUI, ListViewItem)
  FIELD(dunName, Ptr<Text>);
  FIELD(score, Ptr<StarLevel>);
  FIELD(isNew, Ptr<Node>);
  FIELD(petOrLock, Ptr<ContentSwitcherUI>);
  FIELD(pet, Ptr<PetShower2>);
  void Refresh() override;
};

class DunAreaUI : public FullScreenUI {
  TYPE(DunAreaUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/DunArea/DunAreaUI";
  FIELD(areaName, Ptr<Text>);
  FIELD(ptDuns, Ptr<GridPageView>);
  FIELD(jyDuns, Ptr<GridPageView>);
  FIELD(mana, Ptr<Text>);  // this and the next two are as the template has them
  FIELD(stars, Ptr<Text>);
  FIELD(reward, Ptr<Node>);
  FIELD(bg, Ptr<Image>);
  int areaId = 301, targetDunId = 30103, preCalcTimes = 5;
  Ref<TaskCondition> taskConditionDun;

  static void ShowAsync(std::function<void(DunAreaUI*)> done, int areaId, int targetDunId, int preCalcTimes);
  void Refresh();
  ACTION(RefreshArea, int add);
  ACTION(On副本Click, DunArearDunItemUI* row);
  ACTION(On领体力不能领Click);
  ACTION(On领体力已经领Click) {}
  ACTION(On领体力可以领Click) {}
  ACTION(On购买体力Click);
  ACTION(Btn_关闭);
  void Started() override { Refresh(); }

 private:
  void OnTask();
};

}  // namespace game
