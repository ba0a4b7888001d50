// New neighbours for a world of grown-ups.
#pragma once

#include "server/world.h"

namespace server {

// Somebody new moves in. Once all of them are here, one who has grown up since starts over, but nobody on
// whom a player counts. from, to: range of his first level. Returns his number, or 0.
int Newcomer(World& world, int from, int to);

void LetBeginnersMoveIn(World& world);  // for a new player, who should meet some

}  // namespace server
