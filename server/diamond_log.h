// Every diamond that comes or goes is noted: the player can read it, and some of it comes back at a festival.
#pragma once

#include "server/world.h"

namespace server {

// After a request that may have changed them.
void NoteDiamonds(BonDocument player, int before, const std::string& route);

// Ten days over and over: for seven of them a part of what is spent goes into red packets, for the last three
// these can be opened.
void PlanFestival(const World& world, BonDocument config);

}  // namespace server
