// The tables of the ways to get pets: catching, hunters, fragments, the market, couples.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/text/split.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "places.h"
#include "server/tables.h"

namespace game {
namespace {

// Each test gets freshly read tables and checks that their rows agree with one another and with
// the files beside them. Nothing is written back, so the tests can run in any order.
struct TablesPetWays : testing::Test {
  Ref<SD_AllSeeds> seeds = New<SD_AllSeeds>();
  void SetUp() override { seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables"); }
};

TEST_F(TablesPetWays, FragmentsBecomePets) {
  // Rows that share a key would leave the map smaller than the list, so equal counts mean no key
  // is repeated.
  ASSERT_EQ(seeds->petFragment_map().Count(), seeds->petFragment().Count());
  for (const auto& row : seeds->petFragment()) {
    SCOPED_TRACE(row->psId);
    EXPECT_TRUE(seeds->identify_map().Has(row->psId));
    EXPECT_TRUE(seeds->pet_map().Has(row->exchangepId));
    // A minimum above the price of the exchange could never fit within it.
    EXPECT_LE(row->minNum, row->exchangeNum);
    EXPECT_TRUE(row->buyType == 0 || row->psPrice > 0) << "can be bought for nothing";
  }
}

TEST_F(TablesPetWays, CouplePetsCanBeSeen) {
  ASSERT_EQ(seeds->couplePet_map().Count(), seeds->couplePet().Count());
  for (const auto& row : seeds->couplePet()) {
    SCOPED_TRACE(row->Id);
    EXPECT_TRUE(seeds->identify_map().Has(row->Id));
    // Looked up in the source folder, so this needs no built content.
    EXPECT_TRUE(std::filesystem::exists(Concat(SOURCE_DIR "/content/CouplePets/", row->Id, ".prefab")));
  }
}

// The radar's screen shows the player's own level beside the next one.
TEST_F(TablesPetWays, RadarBeginsWhereANewcomerStands) {
  std::ifstream file(SOURCE_DIR "/server/new_player.json");
  std::stringstream text;
  text << file.rdbuf();
  int level = BonDocument::FromJsonString(text.str()).GetInt("radarLevel");
  for (const auto& rule : seeds->PetCatch()->radarRule) {
    // Compares first and then counts up: a newcomer at level 1 needs rules for 1, 2, 3 and so on,
    // in table order.
    EXPECT_EQ(rule->radarLevel, level++);
    EXPECT_LE(rule->pNumMin, rule->pNumMax);
  }
  EXPECT_GT(seeds->PetCatch()->Time, 0);
}

TEST_F(TablesPetWays, EveryStageOfTheFencingGameHasItsCells) {
  // Three kinds split by bars, each a comma list with one number for each stage: four stages would
  // need three lists of four.
  auto kinds = Split(seeds->catchCatDiff(), '|');
  ASSERT_EQ(kinds.size(), 3u);
  for (std::string_view kind : kinds)
    EXPECT_EQ(SplitInts(kind, ',').size(), size_t(seeds->catchCat().Count()));
  // As many rows as stages, and each number from 1 up present, so the stages have no gaps.
  for (int stage = 1; stage <= seeds->catchCat().Count(); ++stage) EXPECT_TRUE(seeds->catchCat().Has(stage));
}

// A rarity with one price has it for all stages.
TEST_F(TablesPetWays, TheMarketHasAPriceForEveryPet) {
  const auto& prices = seeds->petExchange()->petPrice;
  for (const auto& pet : seeds->pet()) {
    // Each comparison adds 0 or 1. If a rarity has prices for stages 1 and 2, ofRarity is 2, so a
    // pet of stage 2 passes by ofStage 1 while one of stage 3 fails with 0. Two prices for the
    // same stage fail too, since neither count is then 1.
    int ofRarity = 0, ofStage = 0;
    for (const auto& price : prices) {
      ofRarity += price->rare == pet->rare;
      ofStage += price->rare == pet->rare && price->age == pet->age;
    }
    EXPECT_TRUE(ofRarity == 1 || ofStage == 1) << pet->pId;
  }
}

TEST_F(TablesPetWays, ThereAreThreeHunters) {
  EXPECT_EQ(seeds->PetHunter()->Gacha.Count(), 3);
}

}  // namespace
}  // namespace game
