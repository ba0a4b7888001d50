// Chance, as the server rolls it.
#pragma once

#include <vector>

#include "core/random.h"
#include "server/world.h"

namespace server {

namespace Random = game::Random;

using Random::Between;
using Random::Chance;

// The index of one of the weights; -1 when there is nothing to draw.
int Draw(const std::vector<int>& weights);

// One of the species that hunters bring and players catch, of this rarity; 0 when there is none.
int DrawSpecies(const World& world, int rare);

}  // namespace server
