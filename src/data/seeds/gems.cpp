/*
 * Creates new level 1 gems for the result and the ingredients of a composition formula; they are
 * not taken from the player's bag.
 */
#include "data/seeds/gems.h"

#include "core/text/split.h"
#include "data/player/gem.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_GemItem)
REGISTER_SEED(SD_Gem)
REGISTER_SEED(SD_GemComposeFormula)
REGISTER_SEED(SD_GemCompose)
REGISTER_SEED(SD_GemMachine)

static Ref<TD_Gem> NewGem(int id) {
  auto gem = New<TD_Gem>();
  gem->GemId = id;
  gem->gLevel = 1;
  return gem;
}

Ref<TD_Gem> SD_GemComposeFormula::Gem() const {
  return NewGem(GemId);
}

// With "101,3|102,1", index 1 gives gem 102 and count 1. An unreadable entry is reported but
// returns the same empty pair as an index past the end, so a loop that stops there misses the
// entries after it.
std::pair<Ref<TD_Gem>, int> SD_GemComposeFormula::Get素材(int index) const {
  if (formula.IsEmpty()) return {};
  auto pieces = Split(formula, '|');
  if (index < 0 || size_t(index) >= pieces.size()) return {};
  auto parts = Split(pieces[size_t(index)], ',');
  auto id = ParseInt(parts[0]);
  auto count = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  if (id && count) return {NewGem(*id), *count};
  ReportBadText("gemCompose", GemId, "formula", formula);
  return {};
}

}  // namespace game
