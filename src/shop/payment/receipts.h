// What was paid and what the game server must book: a receipt is kept with the player until it is booked, and
// sent again after the next login.
#pragma once

#include <functional>

#include "shop/payment/purchasing.h"

namespace game {

// `booked` runs once the server has it.
void DeliverReceipt(const Ref<Product>& product, std::function<void()> booked);
void DeliverKeptReceipts();  // after a login

}  // namespace game
