// Bees that swarm out while a building's figure tells them to.
#pragma once

#include "battle/figures/qv_sprite.h"
#include "engine/draw/particles.h"

namespace game {

class Effect_FengChaoPop : public Component {
  TYPE(Effect_FengChaoPop, Component)
  FIELD(ps, Ptr<Particles>);
  FIELD(sprite, Ptr<QVSprite>);
  void Started() override;

 private:
  void OnMoment(const String& name);
};

}  // namespace game
