// The targets of the day.
#pragma once

namespace game::DailyTargetRules {

// Of a reward "Gold:3", in whole ten thousands.
constexpr int Gold(int level, float share) {
  return int(float(level * level * 40 + 50000) * share / 10000) * 10000;
}

}  // namespace game::DailyTargetRules
