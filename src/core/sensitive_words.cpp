/*
 * Loads a list of forbidden words once, finds those that occur in a text, and replaces their
 * characters with stars. The replacement builds on the search, and both read the list that
 * instance fills. Destroy frees it, after which pointers from instance are no longer valid and the
 * next call loads again.
 */
#include "core/sensitive_words.h"

#include <memory>

#include "core/text/split.h"
#include "core/text/utf8.h"
#include "engine/resource/resource.h"

namespace game {

static std::unique_ptr<DataManager_Sensitiveword> made;

DataManager_Sensitiveword* DataManager_Sensitiveword::instance() {
  if (made) return made.get();
  // Set before loading, so when the asset is missing the list stays empty and is not tried again
  // until Destroy.
  made = std::make_unique<DataManager_Sensitiveword>();
  if (Ref<TextAsset> asset = Load<TextAsset>("Other/sensitivewords.txt")) {
    for (auto word : Split(asset->text, '`')) made->sensitiveWords.emplace_back(word);
  }
  return made.get();
}

void DataManager_Sensitiveword::Destroy() {
  made = nullptr;
}

List<String> DataManager_Sensitiveword::敏感词命中(const String& text) const {
  List<String> found;
  for (const std::string& word : sensitiveWords) {
    // An empty piece between two separators would be found in every text, and a blank one in any
    // text with that blank.
    bool isBlank = word.find_first_not_of(" \t\r\n") == std::string::npos;
    if (!isBlank && text.view().find(word) != std::string_view::npos) found.Ensure().Add(word);
  }
  return found;
}

String DataManager_Sensitiveword::替换敏感词(const String& text) const {
  List<String> found = 敏感词命中(text);
  if (found.IsNone()) return text;
  std::string characters, starred;
  for (const String& word : found) characters += word.view();
  // At least one byte, so that the loops come to an end whatever Utf8Step returns.
  auto step = [](const char* at, const char* end) { return std::max(1, Utf8Step(at, end)); };
  auto isHit = [&](std::string_view character) {
    const char *at = characters.data(), *end = at + characters.size();
    for (; at < end; at += step(at, end)) {
      if (std::string_view(at, size_t(step(at, end))) == character) return true;
    }
    return false;
  };
  const char *at = text.view().data(), *end = at + text.size();
  for (; at < end; at += step(at, end)) {
    std::string_view character(at, size_t(step(at, end)));
    // With the word "ab", the text "cab a" becomes "c** *": one star for a character, however many
    // bytes it has.
    starred += isHit(character) ? "*" : character;
  }
  return starred;
}

}  // namespace game
