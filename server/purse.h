// What a player has: paying, gaining, levels.
#pragma once

#include "server/call.h"

namespace server {

struct Price {
  int64_t gold = 0;
  int diamonds = 0, food = 0, crystals = 0;
};

// The player's field behind a name that the tables use in any case of letters: "diamond" is FBMoney. Null for
// what is no currency.
const char* FieldOf(std::string_view currency);

void NeedInPurse(const Call& call, const Price& price);  // refuses a player who has less
// Takes it all, or refuses and takes nothing.
void Pay(Call& call, const Price& price);
// "money", "goodsNum" and so on, never below 0.
void Gain(BonDocument player, const char* what, int64_t count);
void GainExperience(Call& call, int points);  // and the levels that it brings
BonDocument VipRow(const Call& call);         // what the player's VIP level allows

bool HasMonthCard(const BonDocument& player);

// The price of ending a wait, in diamonds; the last part of most waits is free. `what` is a kind in the list
// TimeFBPrice.
int HurryPrice(const World& world, const char* what, int seconds, bool hasFreeEnd = true);

}  // namespace server
