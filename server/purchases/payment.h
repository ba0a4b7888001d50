// What was paid for with money.
#pragma once

#include "server/call.h"

namespace server {

// The product that the receipt's order was for. None when it was booked before: whoever didn't hear of it
// asks again, and is told how things stand.
BonDocument TakeOrder(Call& call, const String& receipt, bool isMonthCard);

// Gives the product's diamonds, and as many VIP points.
void Book(Call& call, const BonDocument& product, int bonus = 0);

}  // namespace server
