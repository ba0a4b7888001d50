// Pets that move, in panels.
#pragma once

#include "core/game.h"
#include "engine/draw/figure.h"
#include "engine/template/template.h"
#include "engine/tree/node.h"

namespace game {

// Shows the look of a template with the figure on its own node.
class SpriteShowerUI : public Component {
  TYPE(SpriteShowerUI, Component)
  bool isAir = false;  // it flies
  void SetSprite(const Ref<Template>& look, const String& animate);
};

// The same for a species.
class PetShower2 : public SpriteShowerUI {
  TYPE(PetShower2, SpriteShowerUI)
  int seedId = 0;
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
