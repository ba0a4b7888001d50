// Guilds.
#pragma once

namespace game::GuildRules {

constexpr int kShortestName = 4, kLongestName = 20;  // as UserTextValidityCheck counts
constexpr int kRiftPlaces = 7;                       // the void rift closes when they are taken

// Fostering a pet.
constexpr int kFosterHours[] = {4, 8, 12};    // the first is for everybody, the others are for VIPs
constexpr int FosterExperience(int ofMeal) {  // an hour
  return ofMeal * 6 / 10;
}

}  // namespace game::GuildRules
