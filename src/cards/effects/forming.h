// Three cards of one skill come together in the middle, and the skill flies to its place in the grid.
#pragma once

#include "cards/effects/flights.h"

namespace game {

// Each card with the place that it comes from; they are hidden there. `done` runs when the skill has arrived.
struct Gathered {
  Card card;
  Vec2 from;
};
void GatherSet(const std::vector<Gathered>& set, std::function<void()> done);

// The set with the tapped card; then the screen deals new cards.
struct Effect_PickSkill {
  static void Show();
};

// The tapped pair, with the missing card made by magic.
class Effect_Mana : public CardEffect {
  TYPE(Effect_Mana, CardEffect)
  static void Show(Callback callback_Closed);

 private:
  void Callback_延缓执行漩涡效果();
  Callback callback_Colosed;
  int script = 0;  // of the tapped card
};

}  // namespace game
