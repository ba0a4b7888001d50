/*
 * Turns the material text of a talent formula into a list of needs: GetStuffs picks the text of
 * one attribute, whatever the case of its name, and sorts each piece into crystals or materials,
 * reporting a piece that can't be read and going on with the rest.
 */
#include "data/seeds/talents.h"

#include <utility>

#include "core/text/split.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_GiftColor)
REGISTER_SEED(SD_GiftLevel)
REGISTER_SEED(SD_GiftStuff)
REGISTER_SEED(SD_GiftFormula)
REGISTER_SEED(SD_Gift)

SD_GiftFormula::GiftEvolutionNeedInfo SD_GiftFormula::GetStuffs(const String& giftType) const {
  static constexpr std::pair<const char*, String SD_GiftFormula::*> kTexts[] = {
      {"hp", &SD_GiftFormula::HP}, {"pg", &SD_GiftFormula::PG}, {"pf", &SD_GiftFormula::PF},
      {"fg", &SD_GiftFormula::FG}, {"ff", &SD_GiftFormula::FF}, {"jg", &SD_GiftFormula::JG},
      {"jf", &SD_GiftFormula::JF}};
  String text;
  for (auto [key, field] : kTexts) {
    if (ToLower(giftType) == key) text = this->*field;
  }
  GiftEvolutionNeedInfo need;
  for (std::string_view piece : SplitFilled(text, ';')) {
    auto parts = Split(piece, '|');
    auto first = ParseInt(parts[0]);
    // A lone number stands in for its own count, so the check below covers both forms:
    // "1500;2001|3" gives 魔晶 1500, then id 2001 with count 3.
    auto count = parts.size() > 1 ? ParseInt(parts[1]) : first;
    if (!first || !count) {
      ReportBadText("Gift.Formula", giftFormulaId, giftType, text);
    } else if (parts.size() > 1) {
      need.材料.push_back({*first, *count});
    } else {
      need.魔晶 = *first;
    }
  }
  return need;
}

}  // namespace game
