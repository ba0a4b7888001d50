// What always shows above the island: who the player is, and what the player has.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class MenuView : public Component {
  TYPE(MenuView, Component)
  FIELD(等级, Ptr<Text>);
  FIELD(经验, Ptr<Image>);
  FIELD(经验值, Ptr<Text>);
  FIELD(昵称, Ptr<Text>);
  FIELD(金币, Ptr<Text>);
  FIELD(食物, Ptr<Text>);
  FIELD(钻石, Ptr<Text>);
  FIELD(体力, Ptr<Text>);
  void Frame() override;

 private:
  int updateTick = 0;  // frames until it looks at the record again
};

}  // namespace game
