// The academy's game of cards.
#pragma once

namespace game::CardRules {

constexpr int kParts = 3, kCopies = 4;  // of each skill: its parts, and cards of each part
constexpr int kShown = 5;               // cards of a preview, and of the closing pick

}  // namespace game::CardRules
