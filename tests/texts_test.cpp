// Every text that the code names must stand in the language table.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "core/lng.h"
#include "places.h"

static std::string Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

TEST(Texts, EveryKeyHasItsText) {
  game::Lng::Table table;
  ASSERT_TRUE(game::Lng::ReadTable(Read(BUILD_DIR "/content/lang/cn.bytes"), table));
  std::regex use("(?:GetText|ConditionText|Progress)\\(\"([^\"]+\\.[^\"]+)\"");
  std::regex formatted("Replace\\(\\s*Lng::GetText\\(\"([^\"]+)\"\\),\\s*\"(\\{0\\})\"");
  std::set<std::string> missing;
  for (auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
    if (entry.path().extension() != ".cpp") continue;
    std::string code = Read(entry.path());
    for (std::sregex_iterator found(code.begin(), code.end(), use), end; found != end; ++found) {
      if (!table.count(engine::String((*found)[1].str()))) missing.insert((*found)[1].str());
    }
    for (std::sregex_iterator found(code.begin(), code.end(), formatted), end; found != end; ++found) {
      std::string key = (*found)[1], place = (*found)[2];
      EXPECT_NE(table[key].view().find(place), std::string_view::npos) << key << " has no " << place;
    }
  }
  for (auto& key : missing) ADD_FAILURE() << "no text for " << key;
}
