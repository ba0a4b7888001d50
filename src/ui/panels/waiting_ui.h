// What turns while a request is under way.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class WaittingUI : public Component {
  TYPE(WaittingUI, Component)
  FIELD(img, Ptr<Node>);
  void Frame() override;

 private:
  float dtime = 0;
};

}  // namespace game
