// Buildings with a light, and with a line of their own in the menu.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"

namespace game {

class CustomMagicSpace : public Component {
  TYPE(CustomMagicSpace, Component)
  FIELD(effect, Ptr<Image>);  // the light
  void Started() override;
};

// The gate to the real world: how long the radar still rests.
class CustomWayPoint : public Component {
  TYPE(CustomWayPoint, Component)
  void LateFrame() override;
};

}  // namespace game
