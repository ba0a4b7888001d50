// The container of the design tables: what it builds from them.
#include "data/seeds/activities.h"
#include "data/seeds/buildings.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "tests/data_seeds_check.h"
#include "tests/data_seeds_kit.h"

namespace game {
namespace {

TEST_F(SeedsTest, IdMapWaitsForItsTable) {
  EXPECT_TRUE(Tables().pet_map().IsNone());
  EXPECT_TRUE(Tables().gem_map().IsNone());
  Ref<SD_Pet> pet = Row<SD_Pet>({{"pId", 7}});
  Tables().Setpet({pet});
  EXPECT_EQ(Tables().pet_map().Get(7), pet);
  Tables().Setpet({});
  EXPECT_EQ(Tables().pet_map().Get(7), pet);  // built once
}

TEST_F(SeedsTest, TwoRowsWithOneIdLeaveNoMap) {
  auto gems = New<SD_Gem>();
  gems->Item = {Row<SD_GemItem>({{"GemId", 1}}), Row<SD_GemItem>({{"GemId", 1}})};
  Tables().SetGem(gems);
  EXPECT_TRUE(Tables().gem_map().IsNone());
  gems->Item[1]->GemId = 2;
  EXPECT_EQ(Tables().gem_map().Count(), 2);
}

TEST_F(SeedsTest, BuildingOfALaterTableWins) {
  Ref<SD_Building> habitat = Row<SD_Building>({{"bId", 300}}), rock = Row<SD_Building>({{"bId", 300}});
  Tables().Setroadblock({rock});
  Tables().Sethabitats({habitat, Row<SD_Building>({{"bId", 301}})});
  EXPECT_EQ(Tables().buidings_map().Get(300), rock);
  EXPECT_EQ(Tables().buidings_map().Count(), 2);
  EXPECT_EQ(Tables().habitats()[0], habitat);
}

TEST_F(SeedsTest, ShipsAreOrderedByPlace) {
  auto escort = New<SD_Escort>();
  for (int id : {163, 161, 162}) escort->NPC.Ensure().Add(Row<SD_EscortNPC>({{"Id", id}}));
  Tables().Setescort(escort);
  EXPECT_EQ(Tables().EscortNPC_map().Get(2)->Id, 163);
  EXPECT_EQ(escort->NPC[0]->Id, 161);
}

TEST_F(SeedsTest, DungeonsByDifficultyAndArea) {
  auto dungeons = New<SD_Dungeon>();
  dungeons->dungeon1.Ensure();
  for (auto [area, id] : {std::pair{2, 12}, {1, 5}, {2, 10}, {2, 11}}) {
    dungeons->dungeon1.Add(Row<SD_DunDungeon>({{"AreaId", area}, {"DunId", id}}));
  }
  Tables().SetDungeon(dungeons);
  std::string order;
  for (auto [area, stages] : Tables().dunGroupByArea_map_H()) {
    order += Concat(area, ":");
    for (const auto& stage : stages) order += Concat(" ", stage->DunId);
    order += "; ";
  }
  EXPECT_EQ(order, "2: 10 11 12; 1: 5; ");
  EXPECT_TRUE(Tables().dunGroupByArea_map_PT().IsNone());
  EXPECT_EQ(Tables().dunDungeon_map(1).Count(), 4);
  EXPECT_EQ(Tables().dunDungeon_map(1), Tables().dunDungeon_map(1));
  EXPECT_EQ(Tables().dunDungeon_map(3).Count(), 0);
  EXPECT_FALSE(Tables().dunDungeon_map(3) == Tables().dunDungeon_map(3));
}

TEST(SeedCheck, NamesWhatDoesNotFitItsClass) {
  BonDocument row{{"pId", 7}, {"HP", "much"}, {"hp", 3}, {"age", 1.5}, {"breed", nullptr}};
  std::vector<std::string> faults;
  FindFaults(BonArray{row, 5}, ValueTypeOf<List<Ref<SD_Pet>>>(), "pet", faults);
  EXPECT_EQ(faults.size(), 4u);
  FindFaults(BonDocument{{"3", BonDocument{{"starLv", 3}}}, {"x", BonDocument()}},
             ValueTypeOf<Map<int, Ref<SD_PetUpStarAdd>>>(), "petUpStarAdd", faults);
  EXPECT_EQ(faults.size(), 5u);
  EXPECT_EQ(faults[1], "pet[0].hp: kestrin.palu.data.sd.SD_Pet has no such field");
}

}  // namespace
}  // namespace game
