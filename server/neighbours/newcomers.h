// Who moves in where all have grown up.
#pragma once

#include "server/world.h"

namespace server {

// Somebody new moves in. Once all of them are here, one who has grown up since begins anew, but nobody on
// whom a player counts. from, to: his first level then. His number; 0 when there is none.
int Newcomer(World& world, int from, int to);

void LetBeginnersMoveIn(World& world);  // for a new player, who shall meet some

}  // namespace server
