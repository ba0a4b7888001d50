// The container of the design tables: what it builds from them.
#include "data/seeds/activities.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/buildings.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "data/seeds/rewards.h"
#include "tests/data_seeds_check.h"
#include "tests/data_seeds_kit.h"

namespace game {
namespace {

// Both maps are asked for before their tables exist. That early None must not be remembered, or
// the same getter could not find pet 7 once Setpet has run.
TEST_F(SeedsTest, IdMapWaitsForItsTable) {
  EXPECT_TRUE(Tables().pet_map().IsNone());
  EXPECT_TRUE(Tables().gem_map().IsNone());
  Ref<SD_Pet> pet = Row<SD_Pet>({{"pId", 7}});
  Tables().Setpet({pet});
  EXPECT_EQ(Tables().pet_map().Get(7), pet);
  // The finished map outlives its table: taking the rows away again neither clears it nor has it
  // rebuilt, so whoever replaces a table after the first lookup still gets the old rows.
  Tables().Setpet({});
  EXPECT_EQ(Tables().pet_map().Get(7), pet);  // built once
}

TEST_F(SeedsTest, TablesAreDecodedOnFirstUse) {
  SD_AllSeeds& tables = Tables();
  // __lazy holds the undecoded tables. A getter decodes its own key on first use and takes it out
  // of __lazy, so a second call has to answer from what was decoded before.
  tables.__lazy = BonDocument::FromJsonString(R"({
    "pet": [{"pId": 7, "HP": 500, "foo": 1}, null, {"pId": 8, "BeiDong": "3001"}],
    "petUpStarAdd": {"3": {"starLv": 3, "HP": 30}},
    "actMine": {"rankReward": {"1-10": {"Gold": 5}}},
    "Artifacts": {"_900FBPrice": [{"num": 10, "FBPrice": 90}]},
    "catchCat": {"first": {}}, "Tech": "none", "freeCDTime": 300, "mapServer": "maps", "__ver": 4, "code": 0})");
  List<Ref<SD_Pet>> pets = tables.pet();
  EXPECT_FALSE(tables.__lazy.Contains("pet"));
  EXPECT_EQ(tables.pet(), pets);
  ASSERT_EQ(pets.Count(), 3);
  EXPECT_EQ(pets[0]->HP, 500);
  EXPECT_EQ(pets[1]->pId, 0);  // a gap in the table is an empty row
  EXPECT_TRUE(pets[0]->BeiDong.IsNone());
  EXPECT_EQ(tables.petUpStarAdd()[3]->HP, 30);

  // The two failures differ. "first" can't become an int key, so catchCat answers None and its raw
  // entry stays in __lazy. The text "none" gives no Tech either, yet that entry is used up. Skill
  // was never in the document and is simply None.
  EXPECT_TRUE(tables.catchCat().IsNone());  // a key that is no number
  EXPECT_TRUE(tables.__lazy.Contains("catchCat"));
  EXPECT_TRUE(tables.Tech().IsNone());
  EXPECT_FALSE(tables.__lazy.Contains("Tech"));
  EXPECT_TRUE(tables.Skill().IsNone());

  auto dungeons = New<SD_Dungeon>();
  // A raw entry under the same key must not win over a table that was set by hand, so the getter
  // has to return this very object and not a decoded one.
  tables.__lazy.Set("Dungeon", BonDocument{{"dunDiff", BonArray()}});
  tables.SetDungeon(dungeons);
  EXPECT_EQ(tables.Dungeon(), dungeons);

  // The raw catchCat survived its failed read above. It is settled here so that UnLazy leaves just
  // two entries, __ver and code.
  tables.SetcatchCat({});
  tables.UnLazy();
  EXPECT_EQ(tables.__lazy.Count(), 2);  // what is no table
  EXPECT_EQ(tables.freeCDTime(), 300);
  EXPECT_EQ(tables.mapServer(), "maps");
  EXPECT_EQ(tables.Artifacts()->_900FBPrice[0]->FBPrice, 90);
  EXPECT_EQ(tables.actMine()->rankReward.Get("1-10")->Gold, 5);
}

TEST_F(SeedsTest, RepliesChangeTheConfigurationFieldByField) {
  SD_AllSeeds2& config = *MainData::sd_allseeds2;
  // FromBon merges a reply into the configuration that is already there, so the second reply below
  // names just what changes.
  auto reply = [&](const char* json) { config.FromBon(BonDocument::FromJsonString(json)); };
  reply(R"({"servers": {"7": {"serverId": 7, "name": "一区", "status": 1}, "8": {"serverId": 8}},
            "world": [{"wId": 1}, {"wId": 2}], "petLevelMax": 100, "NewFight": {"nfTime": {"_1": 100}}})");
  Ref<SD_Server> seventh = config.servers[7];
  // Key 7 is merged into the row that exists: status changes, name stays, and references held
  // elsewhere remain good. A null takes key 8 out of the map. A list is replaced as a whole, so
  // world goes from two rows to one. An unknown key does no harm, and fields that aren't named
  // keep their values.
  reply(R"({"servers": {"7": {"status": 3}, "8": null}, "world": [{"wId": 3}], "unknown": 5})");
  EXPECT_EQ(config.servers.Count(), 1);
  EXPECT_EQ(config.servers[7], seventh);
  EXPECT_EQ(seventh->status, SD_ServerStatusEnum::维护);
  EXPECT_EQ(seventh->name, "一区");
  EXPECT_EQ(config.world.Count(), 1);
  EXPECT_EQ(config.petLevelMax, 100);
  EXPECT_EQ(config.NewFight->nfTime->_1, 100);
}

TEST_F(SeedsTest, TwoRowsWithOneIdLeaveNoMap) {
  auto gems = New<SD_Gem>();
  // Both rows carry GemId 1, so neither can be chosen and no map is made. The failure isn't
  // remembered: once the second row has id 2, the next call builds a map of two.
  gems->Item = {Row<SD_GemItem>({{"GemId", 1}}), Row<SD_GemItem>({{"GemId", 1}})};
  Tables().SetGem(gems);
  EXPECT_TRUE(Tables().gem_map().IsNone());
  gems->Item[1]->GemId = 2;
  EXPECT_EQ(Tables().gem_map().Count(), 2);
}

TEST_F(SeedsTest, BuildingOfALaterTableWins) {
  Ref<SD_Building> habitat = Row<SD_Building>({{"bId", 300}}), rock = Row<SD_Building>({{"bId", 300}});
  // roadblock is set first and its row still wins id 300, so the order of the tables inside
  // buidings_map decides, not the order of the setters. The ids 300, 300 and 301 give two entries,
  // and the habitats list keeps its own row.
  Tables().Setroadblock({rock});
  Tables().Sethabitats({habitat, Row<SD_Building>({{"bId", 301}})});
  EXPECT_EQ(Tables().buidings_map().Get(300), rock);
  EXPECT_EQ(Tables().buidings_map().Count(), 2);
  EXPECT_EQ(Tables().habitats()[0], habitat);
}

TEST_F(SeedsTest, ShipsAreOrderedByPlace) {
  auto escort = New<SD_Escort>();
  // The ids go in as 163, 161, 162. Building the map sorts them, and the key is the place counted
  // from 0, so 2 finds 163. The sorting happens in the list itself, which then begins with 161.
  for (int id : {163, 161, 162}) escort->NPC.Ensure().Add(Row<SD_EscortNPC>({{"Id", id}}));
  Tables().Setescort(escort);
  EXPECT_EQ(Tables().EscortNPC_map().Get(2)->Id, 163);
  EXPECT_EQ(escort->NPC[0]->Id, 161);
}

TEST_F(SeedsTest, DungeonsByDifficultyAndArea) {
  auto dungeons = New<SD_Dungeon>();
  dungeons->dungeon1.Ensure();
  // The rows are mixed on purpose. Areas come out in the order of their first row, so 2 stands
  // before 1, while the stages within an area are sorted by DunId: 12, 10, 11 becomes 10 11 12.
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
  // Equality here means the same map object. Difficulty 1 has a table, so its map is built once
  // and handed out again; difficulty 3 has none and gets a new empty map on each call.
  EXPECT_EQ(Tables().dunDungeon_map(1), Tables().dunDungeon_map(1));
  EXPECT_EQ(Tables().dunDungeon_map(3).Count(), 0);
  EXPECT_FALSE(Tables().dunDungeon_map(3) == Tables().dunDungeon_map(3));
}

TEST(SeedCheck, NamesWhatDoesNotFitItsClass) {
  // Four faults come of this list: text in HP, the unknown hp (names are case-sensitive), 1.5 in
  // age, and the 5 that is no row. The null in breed counts as no value and passes.
  BonDocument row{{"pId", 7}, {"HP", "much"}, {"hp", 3}, {"age", 1.5}, {"breed", nullptr}};
  std::vector<std::string> faults;
  FindFaults(BonArray{row, 5}, ValueTypeOf<List<Ref<SD_Pet>>>(), "pet", faults);
  EXPECT_EQ(faults.size(), 4u);
  // Faults are appended to the same vector, so the key "x", which is no int, makes the fifth.
  FindFaults(BonDocument{{"3", BonDocument{{"starLv", 3}}}, {"x", BonDocument()}},
             ValueTypeOf<Map<int, Ref<SD_PetUpStarAdd>>>(), "petUpStarAdd", faults);
  EXPECT_EQ(faults.size(), 5u);
  EXPECT_EQ(faults[1], "pet[0].hp: kestrin.palu.data.sd.SD_Pet has no such field");
}

}  // namespace
}  // namespace game
