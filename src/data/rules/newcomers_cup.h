// The levels that the newcomers' cup is for.
#pragma once

namespace game::NewcomersCup {

constexpr int kFrom = 60, kTo = 90;

constexpr bool IsFor(int level) {
  return kFrom <= level && level <= kTo;
}

}  // namespace game::NewcomersCup
