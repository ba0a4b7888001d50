// How strong a player's pet is in battle, as the client shows it: species, stars, level, training, talents,
// gems, veins, artifacts, research, soul contract.
#pragma once

#include <array>

#include "server/world.h"

namespace server {

enum Trait {
  kLife,
  kAttack,  // of normal attacks; then of magic and of special moves
  kDefence,
  kMagicAttack,
  kMagicDefence,
  kSpecialAttack,
  kSpecialDefence,
  kCritical,
  kToughness,
  kAim,
  kDodge,
  kPiercing,
  kBlock,
  kDeadly,  // percent more damage of special moves
  kTraits
};
using Traits = std::array<int, kTraits>;

Traits TraitsOf(const World& world, const BonDocument& player, const BonDocument& pet);
// An enemy of the design tables, whose rows hold the final numbers.
Traits TraitsOfRow(const BonDocument& enemy);
int PowerOf(const Traits& traits);

}  // namespace server
