// For some days a part of what the player spends is put into red packets; afterwards they can be opened,
// once.
#pragma once

#include "data/player/side_game.h"
#include "engine/tree/node.h"
#include "ui/boxes/tooltip.h"

namespace game {

class Rebate : public Component {
  TYPE(Rebate, Component)
  FIELD(text_Info, Ptr<Text>);
  FIELD(text_返利, Ptr<Text>);
  FIELD(rebateInfoItemSeed, Ptr<Node>);
  FIELD(listParentTrs, Ptr<Node>);
  List<Ref<TD_DailyShopping>> rebateInfos;  // a day each
  List<Ref<TD_DailyShopping>> dataSource;   // the same, and empty places behind them

  static void Show();
  void Started() override;
  void 更新返利信息(const List<Ref<TD_DailyShopping>>& known);
  int Get返利() const;  // diamonds, so far
  void ShowToolTips(const String& text, Vec2 pos);
  ACTION(RemoveUI);
  ACTION(Btn_领取);

 private:
  void Describe();
  void RefreshDataSource();
  Ptr<Tooltip> tips;
};

class RebateListItem : public Component {
  TYPE(RebateListItem, Component)
  FIELD(text_Info, Ptr<Text>);
  FIELD(obj_红包图标, Ptr<Node>);
  FIELD(toolTipPos, Ptr<Node>);
  FIELD(parent, Ptr<Rebate>);
  void SetData(const Ref<TD_DailyShopping>& day);
  ACTION(Clicked);

 private:
  Ref<TD_DailyShopping> data;
};

}  // namespace game
