// Covers the screen while the player has to wait for an answer, even when a full window opens meanwhile.
// Nothing is seen of it when the answer comes at once.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class WaittingUI : public Component {
  TYPE(WaittingUI, Component)
  FIELD(img, Ptr<Node>);
  void Frame() override;

 private:
  float dtime = 0.3f;
};

}  // namespace game
