// The log of the player's diamonds. He can read it, and a festival gives back a part of what he has spent.
#pragma once

#include "server/call.h"

namespace server {

// Around each request: the count before it, and the log's entry after it, if the count has changed.
int DiamondsToNote(const BonDocument& player);
void NoteDiamonds(BonDocument player, int before, const std::string& route);

// Gives a price back, which no longer counts as spent. `paidAt` and `route` are the time and the request that
// took it; the present request may be another player's.
void GiveBackDiamonds(BonDocument player, int price, int paidAt, const std::string& route);

int DiamondsSpent(const BonDocument& player, int from, int until);

}  // namespace server
