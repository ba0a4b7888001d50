// The month card.
#pragma once

namespace game::MonthCardRules {

constexpr int kSkin = 30;  // by this its product is known in the shop
constexpr int kDays = 30;

}  // namespace game::MonthCardRules
