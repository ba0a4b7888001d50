// Every diamond that comes or goes is noted: the player can read it, and some of it comes back at a festival.
#pragma once

#include "server/call.h"

namespace server {

// After a request that may have changed them.
void NoteDiamonds(BonDocument player, int before, const std::string& route);

int DiamondsSpent(const BonDocument& player, int from, int until);

}  // namespace server
