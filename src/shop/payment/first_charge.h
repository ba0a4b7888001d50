// What the first purchase with money brings: a pet and some gems.
#pragma once

#include "core/game.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class PetInfoUI;

class FirstCharge : public Component {
  TYPE(FirstCharge, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(trs_宝石列表, Ptr<Node>);
  FIELD(text_描述, Ptr<Text>);
  FIELD(obj_领取按钮, Ptr<Node>);
  FIELD(obj_充值按钮, Ptr<Node>);
  FIELD(firstChargeListItemSeed, Ptr<Node>);

  static void Show();
  ACTION(Btn_充值);
  ACTION(Btn_关闭);
};

class FirstChargeListItem : public Component {
  TYPE(FirstChargeListItem, Component)
  FIELD(image_图标, Ptr<Image>);
  FIELD(text_等级, Ptr<Text>);
  FIELD(text_名称, Ptr<Text>);
  FIELD(imageGroupUI_背光, Ptr<ImageGroupUI>);
  void SetData(int gemId);
};

}  // namespace game
