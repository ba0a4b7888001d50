// Waves and clouds that go a little way and come back.
#pragma once

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/node.h"

namespace game {

class Sway : public Component {
  TYPE(Sway, Component)
  FIELD_SET(way, (Vec2{20, 0}), Vec2);
  FIELD_SET(seconds, 6, float);  // there and back
  void Started() override { home_ = Owner().Position(); }
  void Frame() override;

 private:
  Vec2 home_;
};

}  // namespace game
