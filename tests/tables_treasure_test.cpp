// The treasure maps of the local server can be played: their boards have a way from the start to the chest.
#include <gtest/gtest.h>

#include <set>

#include "core/bon/bon.h"
#include "core/text/split.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/treasure.h"
#include "places.h"
#include "server/tables.h"

namespace game {
namespace {

// These are the values of gridType on a board; the kinds GetGridType gives for a reward are
// compared with them too.
constexpr int kStart = 1, kBoss = 2, kMonster = 3, kPortal = 8, kLastChest = 24, kFiend = 25;

// Floods the board from the start along cells with a road, through portals too, and looks whether
// the chest was reached. Boards are square: the number of lines serves as the width, and cell x, y
// has the index y * size + x.
void CheckBoard(SD_TreasureMap& map) {
  int size = int(map.gridLines().size());
  auto find = [&](int kind) {
    std::set<int> places;
    for (int i = 0; i < size * size; ++i) {
      if (map.GetGridData(i % size, i / size).GetInt("gridType") == kind) places.insert(i);
    }
    return places;
  };
  // Exactly one of each, which also makes it sound to take the first element of these sets below.
  ASSERT_EQ(find(kStart).size(), 1u);
  ASSERT_EQ(find(kLastChest).size(), 1u);

  std::set<int> seen, next = find(kStart);
  while (!next.empty()) {
    int place = *next.begin(), x = place % size, y = place / size;
    next.erase(next.begin());
    BonDocument cell = map.GetGridData(x, y);
    // The insert stands last, so only road cells are marked as seen. A place met again is dropped
    // here, which ends the loop even when portals lead in a circle.
    if (cell.IsNone() || !cell.GetInt("roadType") || !seen.insert(place).second) continue;
    // Without the edge checks, place - 1 in column 0 would be the last cell of the row above.
    if (x > 0) next.insert(place - 1);
    if (x + 1 < size) next.insert(place + 1);
    if (y > 0) next.insert(place - size);
    if (y + 1 < size) next.insert(place + size);
    if (cell.GetInt("gridType") == kPortal)
      next.insert(cell.GetInt("sendToGridY") * size + cell.GetInt("sendToGridX"));
  }
  EXPECT_TRUE(seen.contains(*find(kLastChest).begin())) << "no way to the last chest";
}

TEST(Tables, TreasureMapsCanBePlayed) {
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables");
  auto treasure = seeds->Treasure();
  EXPECT_GT(treasure->Map.Count(), 0);
  std::set<int> ids;
  for (const auto& map : treasure->Map) {
    SCOPED_TRACE(map->MapId);
    ids.insert(map->MapId);
    EXPECT_TRUE(seeds->identify_map().Has(map->MapId)) << "no name";
    CheckBoard(*map);
  }
  for (const auto& row : treasure->Reward) {
    SCOPED_TRACE(row->treasureId);
    EXPECT_TRUE(ids.contains(row->MapId) && row->treasureId / 100 == row->MapId);
    int kind = SD_TreasureReward::GetGridType(*row);
    EXPECT_NE(kind, -1) << row->treasureName.view();
    // The result of a fight calls whatever it brings experience.
    if (kind == kBoss || kind == kMonster || kind == kFiend) {
      EXPECT_TRUE(row->rewardlist()[0]->isEXP());
    }
    for (std::string_view piece : Split(row->reward, ';')) {
      // The item stands before the bar. Pieces that begin with 0 or with no number name none and
      // are passed over.
      int item = ParseInt(piece.substr(0, piece.find('|'))).value_or(0);
      EXPECT_TRUE(!item || seeds->GiftStuff_map().Has(item)) << piece;
    }
  }
}

}  // namespace
}  // namespace game
