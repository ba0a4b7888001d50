// The small button above a building that waits for a tap.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace engine {
class Image;
}

namespace game {

// What an icon shows and what its tap does.
class HeadIconButton : public Object {
 public:
  HeadIconButton(const char* sprite, std::function<void()> callback)
      : callback(std::move(callback)), sprite_(sprite) {}
  const char* GetIconSpriteName() const { return sprite_; }
  std::function<void()> callback;

 private:
  // Only the pointer is kept, so the text must outlive the button; the literals below do.
  const char* sprite_;
};

// Accept, sow, harvest, collect gold, find workers.
#define HEAD_ICON(name, sprite)                                     \
  inline Ref<HeadIconButton> name(std::function<void()> callback) { \
    return New<HeadIconButton>(sprite, std::move(callback));        \
  }
// Each line makes a function that wraps a callback in a new button with that sprite.
HEAD_ICON(HeadIconButton_JingYan, "140")
HEAD_ICON(HeadIconButton_BoZhong, "130")
HEAD_ICON(HeadIconButton_ShouCai, "129")
HEAD_ICON(HeadIconButton_ShouQian, "128")
HEAD_ICON(HeadIconButton_ZhaoGong, "16")
HEAD_ICON(HeadIconButton_JiHuo, "11")
HEAD_ICON(HeadIconButton_RlicReward, "385")
HEAD_ICON(HeadIconButton_RlicSearching, "141")
#undef HEAD_ICON

class HeadIcon : public Component {
  TYPE(HeadIcon, Component)
  FIELD(icon, Ptr<Image>);
  // Returns null when the panel can't be made. The building needs a BuildingLogic, as its size
  // decides the height of the icon.
  static Node* Show(Node* building, Ref<HeadIconButton> button);
  ACTION(Callback_Clicked);
  void LateFrame() override { RefreshPos(); }

 private:
  void RefreshPos();
  // Reads as null once the building is gone, which RefreshPos takes as the sign to destroy the
  // icon.
  Ptr<Node> activatedBuilding;
  Ref<HeadIconButton> dataSource;
};

}  // namespace game
