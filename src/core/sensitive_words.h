// Words that names and messages must not hold, from the text "Other/sensitivewords.txt", separated by "`".
#pragma once

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class DataManager_Sensitiveword {
 public:
  static DataManager_Sensitiveword* instance();  // reads the words at the first use
  static void Destroy();

  List<String> 敏感词命中(const String& text) const;  // those found in the text, or a none list
  // Stars out every character of the words found, wherever it stands.
  String 替换敏感词(const String& text) const;

  std::vector<std::string> sensitiveWords;
};

}  // namespace game
