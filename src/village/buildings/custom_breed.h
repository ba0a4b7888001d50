// The eggs beside the hatchery.
#pragma once

#include "core/game.h"
#include "engine/draw/image.h"

namespace game {

class CustomBreed : public Component {
  TYPE(CustomBreed, Component)
  FIELD(res, List<Ref<Sprite>>);     // an empty place, then the eggs by race
  FIELD(trsCells, List<Ptr<Node>>);  // each has an "egg" and a "lock"
  void Frame() override;

 private:
  void Refresh();
  int i = 0;
};

}  // namespace game
