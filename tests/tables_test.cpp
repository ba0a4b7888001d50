// The design tables of the local server: each becomes what its class wants.
#include "server/tables.h"

#include <gtest/gtest.h>

#include <fstream>

#include "data/seeds/all_seeds.h"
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
