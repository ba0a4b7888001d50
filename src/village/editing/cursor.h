// The frame below a building that is being edited: green where it may stand, red and solid where it may not.
// A row of fences has arrows at its ends.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"
#include "engine/tree/node.h"

namespace game {

class BuildingLogic;
class PopMenu;

class CursorUnderBuilding : public Component {
  TYPE(CursorUnderBuilding, Component)
  FIELD(trsHuxi, Ptr<Node>);  // breathes
  FIELD(sprRender, Ptr<Image>);
  FIELD(arrows, Ptr<Node>);  // four of them: below right, above left, below left, above right
  FIELD(sprite_实心框, Ref<Sprite>);
  FIELD(sprite_线框, Ref<Sprite>);

  static inline Colour 当前颜色;
  static inline bool 显示底板 = false;  // while it may not stand here
  static void Show(Node* building);
  static bool IsAllowDown();  // of whatever is being edited

  void LateFrame() override;

 private:
  void Init(BuildingLogic& building);
  void SetArrow();
  Ptr<PopMenu> curPoMenu;  // the frame goes when it closes
  Ptr<BuildingLogic> building_;
  int oldDir = 0;
};

}  // namespace game
