// The heads that come with the game: one set for boys, one for girls.
#pragma once

#include "core/text/split.h"
#include "data/seeds/social.h"

namespace game::HeadRules {

constexpr int kBoys = 100, kGirls = 200;  // each set follows its number, up to the next hundred

// The same head, or in place of one from the other set the first of the player's own. A picture by its
// address suits everybody.
inline String Fitting(const String& head, SD_SexEnum sex) {
  int set = head.IsNone() ? 0 : ParseInt(head).value_or(0) / 100 * 100;
  bool isOthers = (sex == SD_SexEnum::女 && set == kBoys) || (sex == SD_SexEnum::男 && set == kGirls);
  return isOthers ? String(Concat((set == kBoys ? kGirls : kBoys) + 1)) : head;
}

}  // namespace game::HeadRules
