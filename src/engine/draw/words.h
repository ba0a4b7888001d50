// Enumerations that templates write as words.
#pragma once

#include <initializer_list>
#include <string_view>

namespace engine {

// The words stand in the order of the enumeration.
template <class Enum>
bool ParseWord(Enum& out, std::string_view text, std::initializer_list<std::string_view> words) {
  int index = 0;
  for (std::string_view word : words) {
    if (word == text) return out = Enum(index), true;
    ++index;
  }
  return false;
}

}  // namespace engine
