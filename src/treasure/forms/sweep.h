#pragma once

#include "core/game.h"
#include "engine/object/object.h"

namespace game {

class SD_TreasureMap;

// Takes all that lies on a map at once, and tells the player what it was.
void SweepTreasureMap(const Ref<SD_TreasureMap>& map);

}  // namespace game
