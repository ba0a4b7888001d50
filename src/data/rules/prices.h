// What a purchase of the day costs: each one moves the price up a step.
#pragma once

namespace game::ShopPrices {

constexpr int kMana = 40;  // stamina in one purchase

constexpr int Mana(int boughtToday) {
  return boughtToday < 1 ? 20 : boughtToday < 10 ? 40 : boughtToday < 20 ? 80 : boughtToday < 45 ? 200 : 400;
}

// Gold and food alike.
constexpr int Gold(int boughtToday) {
  if (boughtToday < 10) return 2 + 2 * boughtToday;
  return boughtToday < 30 ? 20 : boughtToday < 50 ? 50 : boughtToday < 100 ? 100 : 200;
}

}  // namespace game::ShopPrices
