// Every diamond that comes or goes is noted: the player can read it, and some of it comes back at a festival.
#pragma once

#include "server/call.h"

namespace server {

// Before a request that may change them, and after it.
int DiamondsToNote(const BonDocument& player);
void NoteDiamonds(BonDocument player, int before, const std::string& route);

// A price that comes back, in whosever request: it wasn't spent then. `route` is the one that took it.
void GiveBackDiamonds(BonDocument player, int price, int paidAt, const std::string& route);

int DiamondsSpent(const BonDocument& player, int from, int until);

}  // namespace server
