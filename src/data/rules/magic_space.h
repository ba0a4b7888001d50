// The magic space.
#pragma once

namespace game::MagicSpaceRules {

constexpr int kCells = 9;
constexpr int kWeakest = 166, kPurest = 170;  // kinds of magic

}  // namespace game::MagicSpaceRules
