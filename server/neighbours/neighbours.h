// The other players of the local world, so that a newcomer has friends to find, islands to visit and rivals
// to fight. people/neighbours.txt says who they are; the rest follows from their level. Each has a record
// like any player's, made when it is first asked for (World::Player) and kept from then on.
#pragma once

#include "server/call.h"

namespace server {

BonDocument MakeNeighbour(const World& world, const BonDocument& row);
void GrowUp(const World& world, BonDocument neighbour, int level);  // with the pets and the island for it

// Buildings, fields, decorations and trees, as a player of that level would have them.
void SettleIsland(const World& world, BonDocument player);

// What other players see of one, wherever players are listed.
BonDocument Base(const BonDocument& player);
BonArray Bases(World& world, const std::vector<int>& uIds);

// Refuses an unknown one.
BonDocument PlayerBy(World& world, int uId);

}  // namespace server
