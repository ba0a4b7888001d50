// Pets that move, in panels.
#pragma once

#include "core/game.h"
#include "engine/draw/figure.h"
#include "engine/tree/node.h"

namespace game {

// Shows a species with the figure on its own node.
class PetShower2 : public Component {
  TYPE(PetShower2, Component)
  int seedId = 0;
  bool isAir = false;  // it flies
  void SetPetSeedId(int species, const String& animate);
};

// The same with a figure of its own below it.
class PetShower : public Component {
  TYPE(PetShower, Component)
  Ptr<Figure> sprite;
  Figure* SetPetSeedId(int species, const String& animate);
};

bool IsFlying(int species);

}  // namespace game
