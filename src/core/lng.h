// Localised texts by key: a section, a dot and a name, such as "UI.确定". A key without a text is its own
// text.
//
// A table is a resource with a line for each text, "key=text", where \n breaks the line; "#" begins a
// comment.
#pragma once

#include <string_view>
#include <unordered_map>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

class Lng {
 public:
  static String GetText(const String& key);
  // From the table that ships inside the installer, for the time before the packages are ready.
  static String GetInnerText(const String& key);
  static void SetLanguage(const String& language);

  using Table = std::unordered_map<String, String>;
  static bool ReadTable(std::string_view text, Table& table);  // false when a line is no entry
};

}  // namespace game
