// The map of all dungeon areas. A tapped area moves to the left and its dungeons slide in beside it.
//
//   DunWorldMapUI::Show();
//   OpenScreen("DunWorldMapUI", Argument(condition));   // to where a task's condition can be met
#pragma once

#include <vector>

#include "dungeons/areas/area_button.h"
#include "dungeons/areas/area_screen.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class DunWorldMapUI : public FullScreenUI {
  TYPE(DunWorldMapUI, FullScreenUI)
  static constexpr const char* UI_PATH = "UI/DunWorldMap/DunWorldMapUI";
  FIELD(areaRoot, Ptr<Node>);  // its children are the areas, by their ids
  FIELD(mapRoot, Ptr<Node>);   // as wide as the player has come
  FIELD(scrollRect, Ptr<Node>);
  FIELD(obj_Black, Ptr<Node>);
  FIELD(text_Mana, Ptr<Text>);
  FIELD(text_ManaTime, Ptr<Text>);

  // A dungeon to open at once, at a difficulty.
  struct Goal {
    int dunId = 0, diff = 0;
    DunAreaNewUI::Done done;
    int targetDunId = 0;  // to be marked
    int preCalcTimes = 5;
  };
  static void Show();
  static void Show(const Goal& goal);
  void ShowDunId(const Goal& goal);
  static std::vector<int> FillOpen();  // the open areas, in the order of the table

  ACTION(On区域ItemClick, Node* area);
  ACTION(Button_购买体力_Clicked);
  ACTION(Btn_关闭);

  void Enabled() override;
  void Frame() override;
  void Destroyed() override { Tween::Stop(go); }

 private:
  float ShowAreas(float* reach);
  DunAreaNewUI* OpenArea(DunAreaItemUI* item, const Goal& goal);
  void Lift(const DunAreaItemUI* item);  // above the veil; none: nothing
  void ShowDun(bool show, const Node* trs, std::function<void()> onComplete);

  float mapWidth = 0;
  Ptr<Node> c1, c2;  // what is lifted
  bool tCanClicked = true;
  TweenHandle go;
};

}  // namespace game
