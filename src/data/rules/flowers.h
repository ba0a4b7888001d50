// Flowers for other players.
#pragma once

namespace game::FlowerRules {

constexpr int kAtOnce = 100;

}  // namespace game::FlowerRules
