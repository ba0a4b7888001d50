// The hunt for gems.
#pragma once

namespace game::GemHuntRules {

constexpr int kPrices[] = {8000, 10000, 20000, 40000, 60000};  // of the five seekers, in gold
constexpr int kSpace = 14;                                     // for the gems found
constexpr int kCrystals = 30;                                  // in one find

}  // namespace game::GemHuntRules
