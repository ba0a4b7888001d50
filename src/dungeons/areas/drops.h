// Where a thing can be won: of the elite and of the legend dungeons that drop it, the last open one and the
// last one won with all stars.
#pragma once

#include <functional>

#include "dungeons/areas/dungeon_rows.h"

namespace game {

class DunDropStuffUI : public Component {
  TYPE(DunDropStuffUI, Component)
  static constexpr const char* UI_PATH = "UI/DunArea/DunDropStuffUI";
  FIELD(text_tips, Ptr<Text>);  // when there is none
  FIELD(listView_副本, Ptr<ListView>);
  int stuffId = 0;
  DungeonRows dataSource, datas_精英副本, datas_传奇副本;

  static void Show(int stuffId, int preCalcTimes, std::function<void()> onComplete);
  void SetData(int stuffId, int preCalcTimes, std::function<void()> onComplete);
  void RefreshDataSource();
  ACTION(On副本Click, DunAreaNewListItem* row);
  ACTION(Btn_关闭);
  void Enabled() override;
  void Disabled() override { needRefresh = true; }

 private:
  void ShowTip();
  int preCalcTimes = 0;
  std::function<void()> onComplete;
  bool needRefresh = false;
};

}  // namespace game
