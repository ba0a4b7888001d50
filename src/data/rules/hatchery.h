// The hatchery.
#pragma once

namespace game::HatcheryRules {

constexpr int kFullBlessing = 100;  // the next egg isn't empty

}  // namespace game::HatcheryRules
