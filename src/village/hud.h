// What the island knows of the main screen that lies above it.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class VillageHud : public Component {
  TYPE(VillageHud, Component)
  virtual void Button_一键收获_Clicked() {}
  virtual void 自定义按钮隐藏() {}  // makes room for a building's menu
  virtual void 自定义按钮显示() {}
  virtual void UpdateShopTips() {}  // how much may be built
};

}  // namespace game
