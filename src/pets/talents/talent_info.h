// One talent of a pet. A template holds the parts that it wants.
#pragma once

#include "data/player/pet.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"

namespace game {

class GiftInfoUI : public Component {
  TYPE(GiftInfoUI, Component)
  TD_Pet::GiftType giftType = TD_Pet::GiftType::生命;
  FIELD(图标, Ptr<Image>);
  FIELD(名称, Ptr<Text>);
  FIELD(名称2, Ptr<Text>);
  FIELD(能提升, Ptr<Node>);
  FIELD(星级, Ptr<Text>);
  FIELD(星级带等级, Ptr<Text>);
  FIELD(下品星级, Ptr<Text>);
  FIELD(等级, Ptr<Text>);
  FIELD(下一等级, Ptr<Text>);
  FIELD(效果, Ptr<Text>);
  FIELD(下级效果, Ptr<Text>);
  FIELD(升级花费, Ptr<Text>);
  FIELD(下品效果, Ptr<Text>);
  FIELD(等级前缀, String);  // not empty: "3级" in place of "3"
  void SetData(const TD_Pet& owner, TD_Pet::GiftType type);
};

}  // namespace game
