// Every text that the code names must be in the language table, and what is shown for a moment must be short.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>
#include <vector>

#include "core/lng.h"
#include "places.h"

static std::string Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

// The tests search the program's own source text, so a key in a header or one put together at run
// time isn't seen.
static std::vector<std::string> Sources() {
  std::vector<std::string> sources;
  for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
    if (entry.path().extension() == ".cpp") sources.push_back(Read(entry.path()));
  }
  return sources;
}

TEST(Texts, EveryKeyHasItsText) {
  game::Lng::Table table;
  ASSERT_TRUE(game::Lng::ReadTable(Read(BUILD_DIR "/content/lang/cn.bytes"), table));
  // A key counts only as a literal first argument with a dot inside, as in GetText("a.b"). The
  // second pattern finds texts whose {0} is replaced, and these must contain that place.
  std::regex use("(?:GetText|ConditionText|Progress)\\(\"([^\"]+\\.[^\"]+)\"");
  std::regex formatted("Replace\\(\\s*Lng::GetText\\(\"([^\"]+)\"\\),\\s*\"(\\{0\\})\"");
  std::set<std::string> missing;
  for (const std::string& code : Sources()) {
    for (std::sregex_iterator found(code.begin(), code.end(), use), end; found != end; ++found) {
      if (!table.count(engine::String((*found)[1].str()))) missing.insert((*found)[1].str());
    }
    for (std::sregex_iterator found(code.begin(), code.end(), formatted), end; found != end; ++found) {
      std::string key = (*found)[1], place = (*found)[2];
      // A key without a text gets an empty entry through table[key] and so fails here too.
      EXPECT_NE(table[key].view().find(place), std::string_view::npos) << key << " has no " << place;
    }
  }
  for (auto& key : missing) ADD_FAILURE() << "no text for " << key;
}

static bool HasOne(const std::string& code, std::initializer_list<std::string_view> names) {
  return std::ranges::any_of(names, [&](auto name) { return code.find(name) != std::string::npos; });
}

// The blank or bracket in front keeps longer names that merely end in one of these from matching.
// A new way to show a notice has to be added to this list, or its texts go unchecked.
static bool IsAboutNotices(const std::string& code) {
  return HasOne(code, {" InfoBox::", "(InfoBox::", "Action_ShowInfos::", " Refusal(", " Obstacle(",
                       "MissingNeed(", "GainText(", " Hint(", "::Hint(", "NextFeedingStep(", "GetBuffText(",
                       "Get好友家拜神ErroText(", "Get购买提示语(", "花费判断("});
}

// The keys in all functions that show a notice or make the text of one, except for texts that are shown
// longer.
static std::set<std::string> KeysOfNotices() {
  const std::regex literal("\"([^\"]+\\.[^\"]+)\"");
  std::set<std::string> keys;
  for (const std::string& code : Sources()) {
    for (size_t begin = 0, end; begin < code.size(); begin = end) {
      // A function ends at a closing brace at the start of a line, which relies on how the sources
      // are laid out. Searching from begin + 1 skips the brace that ended the last piece, and
      // after the last one the rest of the file is taken.
      end = std::min(code.find("\n}", begin + 1), code.size());
      std::string function = code.substr(begin, end - begin);
      if (!IsAboutNotices(function)) continue;
      std::istringstream statements(function);
      for (std::string statement; std::getline(statements, statement, ';');) {
        // One function may show both kinds. A statement that fills a window or a tooltip is left
        // out, unless it names a notice as well.
        bool standsLonger = HasOne(statement, {"MessageBox::", "Tooltip::", "Dialogue::", "SetText("});
        if (standsLonger && !IsAboutNotices(statement)) continue;
        std::sregex_iterator found(statement.begin(), statement.end(), literal), none;
        for (; found != none; ++found) keys.insert((*found)[1]);
      }
    }
  }
  return keys;
}

// Without what is put in later, colours and blanks.
static int CountLetters(const std::string& text) {
  static const std::regex unseen("\\$\\d|<[^>]*>|`c[0-9a-fA-F]{6}|`C|\\s");
  std::string seen = std::regex_replace(text, unseen, "");
  // Counts characters, not bytes: in UTF-8 each byte after a character's first has the form
  // 10xxxxxx and is skipped. "你好" has six bytes and counts as 2.
  return int(std::ranges::count_if(seen, [](char c) { return (c & 0xc0) != 0x80; }));
}

// A notice stays for 1.2 s.
TEST(Texts, ANoticeCanBeReadToItsEnd) {
  constexpr int kLongest = 12, kMany = 100;
  std::string texts;
  // The line break keeps the last line of one file from running into the first of the next.
  for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/content/Lang/cn"))
    texts += Read(file.path()) + "\n";
  game::Lng::Table table;
  ASSERT_TRUE(game::Lng::ReadTable(texts, table));
  int seen = 0;
  for (const std::string& key : KeysOfNotices()) {
    auto text = table.find(engine::String(key));
    // Literals with a dot may also be file names and the like, so what the table doesn't know is
    // passed over here.
    if (text == table.end() || text->second.view().ends_with("？"))
      continue;  // a question waits for its answer
    ++seen;
    EXPECT_LE(CountLetters(text->second.str()), kLongest) << key << ": " << text->second.str();
  }
  // If the names searched for change, no key is found and the loop would pass without checking a
  // thing.
  EXPECT_GT(seen, kMany) << "the notices aren't found any more";
}
