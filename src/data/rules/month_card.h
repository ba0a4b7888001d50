// The month card.
#pragma once

namespace game::MonthCardRules {

constexpr int kSkin = 30;  // marks the month card among the shop's products
constexpr int kDays = 30;

}  // namespace game::MonthCardRules
