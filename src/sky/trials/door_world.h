// Nine fights, one after the other, before the sky world opens. Each is an island; the current one pulses.
#pragma once

#include "engine/tween/curve.h"
#include "engine/widgets/button.h"
#include "sky/world/screen.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class DoorWorld;

class DoorWorld_BuildingUIItem : public SkyIsland {
  TYPE(DoorWorld_BuildingUIItem, SkyIsland)
  FIELD(_obj_选中, Ptr<Node>);  // with the name and the way in, while it is chosen
  FIELD(btn_进入, Ptr<Button>);
  FIELD(imageGroup_图腾, Ptr<ImageGroupUI>);
  FIELD(_trs_岛屿, Ptr<Node>);
  FIELD(_toggle, Ptr<::engine::Toggle>);
  FIELD(_parent, Ptr<DoorWorld>);
  FIELD(cure, Curve);  // how it pulses
  bool isCanClick = true;
  float ctime = 0.5f;
  bool c = true;  // ctime grows

  void SetData(int data, std::function<void(int)> onClicked, float delaytime);
  void PopView(float delayTime) override;
  void ShowView() override;
  void HideView() override;
  void Frame() override;
  ACTION(Toggle, bool val);

 private:
  void Beat();
};

class DoorWorld : public SkyScreen {
  TYPE(DoorWorld, SkyScreen)
  static constexpr int SubScreen_DoorWorld_试炼副本起始ID = 49001;
  FIELD(items, List<Ptr<DoorWorld_BuildingUIItem>>);
  FIELD(text_闯关剩余次数, Ptr<Text>);
  FIELD(obj_建筑, Ptr<Node>);
  FIELD(sprite_背景, Ref<Sprite>);  // of the fights
  int old = -1;                     // the number of fights that the text shows

  static void ShowAsync();
  void Started() override;
  void Frame() override;
  ACTION(Btn_关闭);
  void OnClicked(int date);
  void 试炼通关();
  void HideViews();
  void ShowViews();

 private:
  void ShowIslands();
  void Fight(int trial);
  void AfterFight();
};

class DoorWorldGoodbyeForm : public Component {
  TYPE(DoorWorldGoodbyeForm, Component)
  FIELD(text_通过, Ptr<Text>);
  std::function<void()> onComplete;
  static void Show(std::function<void()> onComplete);
  void Started() override;
  ACTION(Btn_确定);
};

}  // namespace game
