// The mine.
#pragma once

namespace game::MineRules {

constexpr int kQuickIsFreeFrom = 10;  // the player's level

}  // namespace game::MineRules
