// The tables of what pets wear: artifacts and gems.
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "core/text/split.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/buildings.h"
#include "data/seeds/gems.h"
#include "places.h"
#include "server/tables.h"

namespace game {
namespace {

// Each test reads the server's tables into seeds of its own and follows ids from one table into
// the next, so a row that points nowhere is found. Levels gathered from the rows go to
// ExpectEachLevelOpens(), which holds them against the building that opens them.
struct TablesGear : testing::Test {
  Ref<SD_AllSeeds> seeds = New<SD_AllSeeds>();
  void SetUp() override { seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables"); }

  // The name comes from the tables but the picture from the build folder, so the content must be
  // built before these tests run.
  bool CanBeSeen(const char* folder, int id) {
    return seeds->identify_map().Has(id) &&
           std::filesystem::exists(Concat(BUILD_DIR "/content/ui/", folder, "/", id, ".png"));
  }
  // Each level of the building opens something, and nothing waits for a level that doesn't exist.
  void ExpectEachLevelOpens(int building, const std::set<int>& opened) {
    // With a top of 3, the set 1, 2, 3 passes, 1, 3 fails at 2, and 1, 2, 3, 4 fails at the end.
    // The set must not be empty, as its last element is read.
    int top = seeds->buidings_map()[building]->maxLevel;
    for (int level = 1; level <= top; ++level)
      EXPECT_TRUE(opened.contains(level)) << building << ":" << level;
    EXPECT_LE(*opened.rbegin(), top) << building;
  }
};

TEST_F(TablesGear, ArtifactsCanBeRefinedToTheTop) {
  for (int level = 0; level <= 15; ++level) {
    SCOPED_TRACE(level);
    ASSERT_TRUE(seeds->artifactLevel_map().Has(level));
    auto row = seeds->artifactLevel_map()[level];
    // Taking punish away never leads below level 0.
    EXPECT_LE(row->punish, level);
    // Levels 0 to 14 need both a chance and stones. Level 15 must lack at least one of them, as
    // nothing lies above it.
    EXPECT_EQ(row->chances > 0 && row->精炼石() > 0, level < 15);
  }
}

TEST_F(TablesGear, ArtifactsCanBeForged) {
  std::set<int> levels;
  for (int id = 121; id <= 126; ++id) {  // one for each place of a pet
    SCOPED_TRACE(id);
    ASSERT_TRUE(seeds->artifactForge_map().Has(id));
    auto row = seeds->artifactForge_map()[id];
    EXPECT_TRUE(CanBeSeen("artifacticon", id));
    // Ids 121 to 126 become places 0 to 5.
    EXPECT_GT(seeds->Artifacts()->GetNeedPetLevel(id - 121), 0);
    EXPECT_GT(seeds->Artifacts()->GetNeedRoleLevel(id - 121), 0);
    levels.insert(row->bLv);
    // Parts are split by semicolons: gold first, then pairs of numbers that begin with a
    // material's id.
    auto parts = Split(row->stuff, ';');
    EXPECT_TRUE(parts[0].starts_with("gold|"));
    for (size_t i = 1; i < parts.size(); ++i) {
      auto material = SplitInts(parts[i], '|');
      ASSERT_EQ(material.size(), 2u) << parts[i];
      EXPECT_TRUE(seeds->GiftStuff_map().Has(material[0])) << parts[i];
    }
    // Each attribute a hole can take needs a value from level 1 on.
    for (const String& hole : {row->hole1, row->hole2, row->hole3}) {
      for (int attribute : SplitInts(hole, ',')) {
        EXPECT_GT(seeds->artifactLevel_map()[1]->GetHoleValue(attribute), 0) << attribute;
      }
    }
  }
  ExpectEachLevelOpens(3003, levels);
}

TEST_F(TablesGear, GemsGrowAndCanBeMade) {
  std::set<int> found, made;
  for (const auto& gem : seeds->Gem()->Item) {
    SCOPED_TRACE(gem->GemId);
    EXPECT_TRUE(CanBeSeen("gemicon", gem->GemId));
    ASSERT_TRUE(seeds->Gem()->expUpLv.Has(gem->Quality));
    found.insert(gem->RequiredLevel);
  }
  // upper_bound(5) is the first level above 5, so 1 to 6 would lose just the 6.
  found.erase(found.upper_bound(5), found.end());  // the best are only made
  ExpectEachLevelOpens(3009, found);
  for (const auto& row : seeds->gemCompose()->formulas) {
    SCOPED_TRACE(row->GemId);
    ASSERT_TRUE(seeds->gem_map().Has(row->GemId));
    made.insert(row->reqLv);
    for (std::string_view text : Split(row->formula, '|')) {
      auto material = SplitInts(text, ',');
      ASSERT_EQ(material.size(), 2u) << text;
      ASSERT_TRUE(seeds->gem_map().Has(material[0])) << text;
      // Materials must be strictly lower in quality than the result, so no chain of recipes can
      // lead back to its own gem.
      EXPECT_LT(seeds->gem_map()[material[0]]->Quality, seeds->gem_map()[row->GemId]->Quality) << text;
    }
  }
  ExpectEachLevelOpens(3012, made);
}

TEST_F(TablesGear, TheGemMerchantSellsGems) {
  int level = 1;
  for (const auto& row : seeds->GemMachineSeed()) {
    EXPECT_EQ(row->Level, level);
    // The rows must join without gap or overlap, in table order: after a row for 1 to 10, the next
    // must begin at 11.
    level = row->LevelEnd + 1;
    // Pairs are joined by a colon here, where recipes use a comma.
    for (std::string_view text : Split(row->Gems, '|')) {
      auto prize = SplitInts(text, ':');
      ASSERT_EQ(prize.size(), 2u) << text;
      EXPECT_TRUE(seeds->gem_map().Has(prize[0])) << text;
    }
  }
}

}  // namespace
}  // namespace game
