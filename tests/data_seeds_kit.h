// A player and design tables for tests of the rules between them.
#pragma once

#include <gtest/gtest.h>

#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/items.h"
#include "data/seeds/server_config.h"

namespace game {

// A row or record with these fields: Row<SD_Tech>({{"A", 100}}, {{"effect", "hp:25"}}).
template <class T>
Ref<T> Row(std::initializer_list<std::pair<const char*, int>> numbers,
           std::initializer_list<std::pair<const char*, const char*>> texts = {}) {
  auto row = New<T>();
  // Gives the raw address of a field. The caller's cast decides the type, so numbers may name int
  // fields only and texts String fields only.
  auto place = [&](const char* name) {
    const Field* field = TypeOf<T>().FindField(name);
    EXPECT_TRUE(field) << TypeOf<T>().FullName().c_str() << " has no field " << name;
    return field->At(*row);
  };
  for (auto [name, value] : numbers) *static_cast<int*>(place(name)) = value;
  for (auto [name, value] : texts) *static_cast<String*>(place(name)) = value;
  return row;
}

// MainData is shared by the whole program; each test therefore starts with empty tables and a new
// player, and the destructor puts back the clock as well.
class SeedsTest : public testing::Test {
 protected:
  SeedsTest() {
    MainData::SetSd_allseeds(New<SD_AllSeeds>());
    MainData::sd_allseeds2 = New<SD_AllSeeds2>();
    MainData::role = New<GD_Role>();
  }
  ~SeedsTest() override {
    MainData::SetSd_allseeds(nullptr);
    MainData::sd_allseeds2 = New<SD_AllSeeds2>();
    MainData::role = nullptr;
    MainData::fixTime = 0;
  }
  static SD_AllSeeds& Tables() { return *MainData::sd_allseeds(); }
  static GD_Role& Player() { return *MainData::role; }
  // The clock is the real time plus fixTime. The 0.3 places it inside the second "now", so cutting
  // to whole seconds still gives "now" if the test reads it a little later.
  static void SetServerTime(int now) { MainData::fixTime = now + 0.3 - TimeUtil::UnixTimestampNow(); }
  // Before the first name is asked for.
  static void Name(int id, const char* name) {
    List<Ref<SD_Identify>> names = Tables().Identify();
    names.Ensure().Add(Row<SD_Identify>({{"id", id}}, {{"name", name}}));
    // Set again, since the list may have been made just here.
    Tables().SetIdentify(names);
  }
};

}  // namespace game
