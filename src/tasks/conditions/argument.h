// What follows the colon of a condition, and the texts that tell how far it is.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

// "2001||3": numbers between bars, where one may be missing.
class ConditionNumbers {
 public:
  explicit ConditionNumbers(std::string_view text);
  int Count() const { return int(values_.size()); }
  int Get(int place, int absent = 0) const {
    return place < Count() ? values_[size_t(place)].value_or(absent) : absent;
  }

 private:
  std::vector<std::optional<int>> values_;
};

constexpr int kAnyKind = -1;

// "3" is three of any kind; "2001|3" three of that kind; "|3|5" three of level 5.
struct Amount {
  explicit Amount(const ConditionNumbers& numbers)
      : kind(numbers.Count() > 1 ? numbers.Get(0, kAnyKind) : kAnyKind),
        count(numbers.Get(numbers.Count() > 1 ? 1 : 0)),
        level(numbers.Get(2, 1)) {}
  Amount(int ofKind, int howMany) : kind(ofKind), count(howMany), level(1) {}
  int kind, count, level;
  bool Fits(int ofKind, int ofLevel) const {
    return (kind == kAnyKind || kind == ofKind) && ofLevel >= level;
  }
};

// The text of a key with $0, $1 and $2 filled in.
String ConditionText(const char* key);
String ConditionText(const char* key, const String& first);
String ConditionText(const char* key, int first);
String ConditionText(const char* key, int first, int second);
String ConditionText(const char* key, int first, const String& second);
String ConditionName(int id, const char* any);  // coloured; the text of `any` for kAnyKind

}  // namespace game
