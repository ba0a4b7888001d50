// Words that names and messages must not hold, from the resource "Other/sensitive_words.txt", one in a line.
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class DataManager_Sensitiveword {
 public:
  static DataManager_Sensitiveword* instance();
  List<String> 敏感词命中(const String& text) const;  // those found in the text; empty when there are none

 private:
  std::vector<std::string> words_;
};

}  // namespace game
