// The gem merchant's wheel: a draw for diamonds, and a pointer that turns until it shows the gem won.
#pragma once

#include "pets/gear/gem_info.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/custom_area_view.h"

namespace game {

class GemMachine : public Component {
  TYPE(GemMachine, Component)
  FIELD(介绍, Ptr<Text>);
  FIELD(离开提示, Ptr<Text>);
  FIELD(今日次数, Ptr<Text>);
  FIELD(花费钻石, Ptr<Text>);
  FIELD(首次购买提示, Ptr<Node>);
  FIELD(指针, Ptr<Node>);
  FIELD(宝石列表, Ptr<CustomAreaView>);
  FIELD(Mask, Ptr<Node>);  // over the panel while the pointer turns
  List<Ref<TD_Gem>> gems;  // around the wheel
  Ref<TD_Gem> lastGem;     // won, and not yet shown
  Ptr<Tooltip> lastTooltip;
  // Degrees and seconds; the pointer turns backwards and gets slower.
  double curAngle = 0, 角速度 = 0, 角加速度 = 0, 起始角度 = 0, 起始时间 = 0, 结束时间 = 0, tempTime = 0;

  static void Show();
  void Refresh();
  void 指向(int gemId);
  ACTION(Close);
  ACTION(Button_开始_Clicked);
  ACTION(Btn_HideTooltip);
  void Started() override;
  void Frame() override;

 private:
  void PlaceGems();
  void Turn();
  void EndTurn();
};

class GemMachineListItem : public ListRow<TD_Gem> {
  TYPE(GemMachineListItem, ListViewItem)
  FIELD(gemMachine, Ptr<GemMachine>);
  FIELD(gemInfoUI, Ptr<GemInfoUI>);
  void Refresh() override { gemInfoUI->SetGem(data); }
  ACTION(Clicked) { gemMachine->指向(data->GemId); }
  ACTION(BtnClicked, Node* pos);  // what the gem does
};

}  // namespace game
