#include "core/sensitive_words.h"

#include <sstream>

#include "engine/resource/resource.h"

namespace game {

DataManager_Sensitiveword* DataManager_Sensitiveword::instance() {
  static DataManager_Sensitiveword made;
  if (!made.words_.empty()) return &made;
  if (Ref<TextAsset> asset = Load<TextAsset>("Other/sensitive_words.txt")) {
    std::istringstream lines(asset->text);
    for (std::string line; std::getline(lines, line);) {
      if (!line.empty() && line[0] != '#') made.words_.push_back(line);
    }
  }
  return &made;
}

List<String> DataManager_Sensitiveword::敏感词命中(const String& text) const {
  auto found = List<String>::NewEmpty();
  for (auto& word : words_) {
    if (text.view().find(word) != std::string_view::npos) found.Add(word);
  }
  return found;
}

}  // namespace game
