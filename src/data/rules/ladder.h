// The ladder.
#pragma once

namespace game::LadderRules {

constexpr int kAttacks = 10;      // a day, besides those that are bought
constexpr int kOrangeFrom = 120;  // the player's level from which a season brings orange diamonds

enum Season { kRunning = 0, kCounting = 2, kRewardWaits = 4 };  // the player's `status`

// A star box brings a part of these.
constexpr double BoxGold(double level) {
  return level * level * 100 + 100000;
}
constexpr double BoxFood(double level) {
  return level * level * 10 + 10000;
}

}  // namespace game::LadderRules
