// Caravans.
#pragma once

#include <cstdint>

namespace game::CaravanRules {

constexpr int kFirstKind = 161;  // the others follow

// What the caravan of a friend pays for its reception; `percent` is its kind's.
constexpr int VisitGold(int64_t level, int percent) {
  return int(percent * (4 * level * level + 2000) / 100);
}

}  // namespace game::CaravanRules
