// The design tables of the local server: each becomes what its class wants.
#include "server/tables.h"

#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/items.h"
#include "data/seeds/pets.h"
#include "data_seeds_check.h"
#include "kit/kit.h"

namespace game {
namespace {

TEST(Tables, FitTheirClasses) {
  BonDocument tables = server::ReadTables(SOURCE_DIR "/server/tables");
  std::vector<std::string> faults;
  const Type& type = TypeOf<SD_AllSeeds>();
  for (const BonElement& table : tables) {
    const Field* field = type.FindField(table.name);
    if (!field) {
      faults.push_back(table.name.str() + ": no such table");
      continue;
    }
    FindFaults(table.value, *field->type, table.name.str(), faults);
  }
  for (const std::string& fault : faults) ADD_FAILURE() << fault;
}

Ref<SD_AllSeeds> Seeds() {
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables");
  return seeds;
}

bool HasTemplate(const std::string& path) {
  return std::filesystem::exists(Concat(SOURCE_DIR "/content/", path, ".prefab"));
}

TEST(Tables, BuildingsAreWhole) {
  auto seeds = Seeds();
  const auto& buildings = seeds->buidings_map();
  size_t rows = 0;
  for (const auto& list :
       {seeds->habitats(), seeds->buildings(), seeds->farms(), seeds->ornamental(), seeds->roadblock()})
    rows += list.Count();
  EXPECT_EQ(rows, buildings.Count()) << "two buildings with one id";

  for (const auto& [id, row] : buildings) {
    SCOPED_TRACE(id);
    EXPECT_TRUE(seeds->identify_map().Has(id)) << "no name";
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/", row->bSkinId)));
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/Icon/", row->bSkinId)));
    const String* steps[] = {&row->upLevel2, &row->upLevel3, &row->upLevel4, &row->upLevel5, &row->upLevel6};
    if (row->bType == 5) {  // a fence
      if (!row->upLevel2.IsEmpty()) {
        EXPECT_TRUE(buildings.Has(ParseInt(row->upLevel2).value_or(0))) << row->upLevel2.view();
      }
      continue;
    }
    int level = row->level;
    for (int next = 2; next <= row->maxLevel; ++next) {
      BuildLevelUpNeed need;
      EXPECT_TRUE(need.Construct(*steps[next - 2])) << "level " << next;
      EXPECT_GE(need.needPlayerLevel, level) << "level " << next;
      level = need.needPlayerLevel;
    }
  }
}

TEST(Tables, CropsGrowAndPetsHaveHomes) {
  auto seeds = Seeds();
  for (const auto& crop : seeds->crops()) {
    EXPECT_TRUE(HasTemplate(Concat("Village/Building/", crop->cId)));
    EXPECT_TRUE(seeds->identify_map().Has(crop->cId)) << crop->cId;
  }
  std::set<int> races;
  for (const auto& habitat : seeds->habitats()) races.insert(habitat->petRace);
  for (const auto& pet : seeds->pet()) EXPECT_TRUE(races.contains(pet->pFamilyId)) << pet->pId;
}

TEST(Tables, SayWhereTheyAreBroken) {
  auto folder = std::filesystem::temp_directory_path() / "island_tables_test";
  std::filesystem::create_directories(folder);
  std::ofstream(folder / "pet.txt") << "pId  pName\n\n1  小火龙\n2\n";
  try {
    server::ReadTables(folder);
    ADD_FAILURE() << "read a row without all its columns";
  } catch (const std::runtime_error& error) {
    EXPECT_STREQ(error.what(), "pet.txt:4: 1 columns, not 2");
  }
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace game
