// The gate beside the player's own island. It leads to the trials, and once they are done to the sky world.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"

namespace game {

class SkyDoor : public Component {
  TYPE(SkyDoor, Component)
  FIELD(spriteLight, Ptr<Image>);
  FIELD(trsContent, Ptr<Node>);
  bool show南天门 = false;

  void RefreshDoor();
  void Created() override;
  void Started() override;
  void FixedStep() override { RefreshDoor(); }
  ACTION(Btn_Door);
};

}  // namespace game
