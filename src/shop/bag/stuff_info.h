// A thing of the bag in short: its picture, its name, how many the player has. Templates leave out what they
// do not want. It shows the count of the moment: set it again to see a change.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class StuffInfoUI : public Component {
  TYPE(StuffInfoUI, Component)
  FIELD(图标, Ptr<Image>);
  FIELD(名称, Ptr<Text>);
  FIELD(数量, Ptr<Text>);
  FIELD_SET(SetNativeSize, true, bool);
  void SetData(int id);
};

}  // namespace game
