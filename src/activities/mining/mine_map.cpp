/*
 * Holds the map in memory, lays out new ones at random, measures distances and decides which ore a
 * dig brings up. An ore is known in two places, by the type of its cell and by its entry in
 * mineList, and RefreshMine fills both. A dig marks the cell first, and RemoveInfo drops the entry
 * when the ore has arrived, so for a while the two differ. Exchange keeps the order of the ores:
 * it trades their contents between places, so the layout decides where something is found and the
 * order decides what.
 */
#include "activities/mining/mine_map.h"

#include <algorithm>

#include "activities/mining/mine_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "engine/log.h"
#include "net/request.h"

namespace game {

REGISTER(MineMapGrid, "MineMapGrid")
REGISTER(MineInfo, "MineInfo")
REGISTER(MineMapData, "MineMapData")

std::vector<MineStuff> ReadMineStuff(const String& speStuff) {
  std::vector<MineStuff> ores;
  for (std::string_view entry : SplitFilled(speStuff.view(), ';')) {
    auto parts = Split(entry, ':');
    auto ore = parts.size() > 1 ? SplitInts(parts[1], ',') : std::vector<int>();
    // An entry needs an id and a count after the colon and is skipped otherwise. A number before
    // the colon that cannot be read becomes 0.
    if (ore.size() > 1) ores.push_back({ParseInt(parts[0]).value_or(0), ore[0], ore[1]});
  }
  return ores;
}

static int Distance(const MineMapGrid& cell, int gx, int gy) {
  // A diagonal step counts as one: from (2, 3) to (5, 4) it is max(3, 1) = 3.
  return std::max(std::abs(cell.gridX - gx), std::abs(cell.gridY - gy));
}

// --- cells ---

void MineMapData::MakeGrid(int lines) {
  GRID_LINES = lines;
  gridLines.assign(size_t(lines), {});
  for (int gy = 0; gy < lines; ++gy) {
    for (int gx = 0; gx < lines; ++gx) {
      auto cell = New<MineMapGrid>();
      cell->gridX = gx;
      cell->gridY = gy;
      gridLines[size_t(gy)].push_back(cell);
    }
  }
}

// Row by row is the order in which the map text lists types and hints, so Read and MakeFile rely
// on it. The pointers hold only until the grid is made anew.
std::vector<MineMapGrid*> MineMapData::Cells() const {
  std::vector<MineMapGrid*> cells;
  for (const auto& row : gridLines) {
    for (const Ref<MineMapGrid>& cell : row) cells.push_back(cell.Get());
  }
  return cells;
}

Ref<MineMapGrid> MineMapData::GetGrid(int x, int y) const {
  // Before the map is made it has no rows.
  bool isInside = x >= 0 && y >= 0 && size_t(y) < gridLines.size() && size_t(x) < gridLines[size_t(y)].size();
  return isInside ? gridLines[size_t(y)][size_t(x)] : nullptr;
}

void MineMapData::SetGrid(const Ref<MineMapGrid>& gridData) {
  if (GetGrid(gridData->gridX, gridData->gridY))
    gridLines[size_t(gridData->gridY)][size_t(gridData->gridX)] = gridData;
}

void MineMapData::ClearDistance() {
  // A hint below 1 means none, and 0 is already what an ore's own cell gets.
  for (MineMapGrid* cell : Cells()) cell->d = -1;
}

void MineMapData::挖掉指定格周边不可能有的格子(int gx, int gy, int distance) {
  for (MineMapGrid* cell : Cells()) {
    int away = Distance(*cell, gx, gy);
    // The cell in the middle is spared: a distance of 1 changes up to 8 neighbours.
    if (away > 0 && away <= distance) cell->type = MineMapGrid::DataManager_Mine_Grid_State_已挖掘空坑;
  }
}

// --- ores ---

Ref<MineInfo> MineMapData::GetMineByGpos(int gx, int gy) const {
  for (const Ref<MineInfo>& ore : mineList) {
    if (ore->gx == gx && ore->gy == gy) return ore;
  }
  return nullptr;
}

Ref<SD_MineItem> MineMapData::GetMineSeedByGpos(int gx, int gy) const {
  Ref<MineInfo> ore = GetMineByGpos(gx, gy);
  return ore ? ore->seed : nullptr;
}

int MineMapData::GetDistance(int gx, int gy) const {
  // Also the answer when no ore is left. On a side of 8 two cells are at most 7 apart, so 8 cannot
  // be a real distance.
  int nearest = GRID_LINES;
  for (const Ref<MineInfo>& ore : mineList)
    nearest = std::min(nearest, std::max(std::abs(ore->gx - gx), std::abs(ore->gy - gy)));
  return nearest;
}

// Differs from GetDistance while a dug ore is on its way to the bag: its cell is already marked as
// dug, but mineList still has it.
int MineMapData::GetDistanceII(int gx, int gy) const {
  int nearest = GRID_LINES;
  for (MineMapGrid* cell : Cells()) {
    if (cell->HasOre()) nearest = std::min(nearest, Distance(*cell, gx, gy));
  }
  return nearest;
}

int MineMapData::NextInOrder() const {
  constexpr int kLast = 98;
  int next = -1;
  for (int i = 0; i < mineList.Count(); ++i) {
    int number = mineList[i]->Number;
    // The lowest number from 1 to 98 wins, and the first in the list among equals. Numbers 3, 1, 2
    // give place 1.
    if (number >= 1 && number <= kLast && (next < 0 || number < mineList[next]->Number)) next = i;
  }
  return next;
}

// The ore at this place of the list becomes the next one in order. The first place keeps what it has.
void MineMapData::Exchange(int place) {
  int next = std::max(0, NextInOrder());
  // A place of -1, which MakeFile passes when the dug cell is empty, ends here too.
  if (place <= 0 || place == next) return;
  // Cells stay with their entries; only the contents move. If (0, 0) has number 1 and (3, 4) has
  // number 2, a dig at (3, 4) brings up number 1 and leaves number 2 at (0, 0).
  MineInfo &here = *mineList[place], &there = *mineList[next];
  std::swap(here.mineId, there.mineId);
  std::swap(here.seed, there.seed);
  std::swap(here.Number, there.Number);
}

void MineMapData::RemoveInfo(int gx, int gy) {
  for (int i = 0; i < mineList.Count(); ++i) {
    if (mineList[i]->gx != gx || mineList[i]->gy != gy) continue;
    // Has to come before the removal, so that the contents of an ore not yet due stay in the list.
    // After a dig sent with MakeFile the trade is already done and this changes nothing.
    Exchange(i);
    return mineList.RemoveAt(i);
  }
}

String MineMapData::Get与最近的宝箱的距离(int gx, int gy) const {
  return Replace(Lng::GetText("Mine.距离最近的矿N格"), "$0", GetDistance(gx, gy));
}

String MineMapData::Get获宝提示(int gx, int gy) const {
  String text = "$0x$1";
  Ref<MineInfo> ore = GetMineByGpos(gx, gy);
  // For a cell without an ore the text speaks of the next one in order.
  if (int next = NextInOrder(); !ore && next >= 0) ore = mineList[next];
  // With no ore, or one the table does not know, the pattern is returned unfilled.
  if (!ore || !ore->seed) return text;
  int id = ore->seed->mineId, count = DataManager_Mine::instance()->GetMineCount(id);
  if (MainData::role->myMine->isDouble) count *= 2;
  String name = MainData::GetIdentifyName(id);
  LogInfo("eachInfo.seed.mineId = ", id, name, ":", count, "  Number:", ore->Number);
  text = Replace(text, "$0", String(Concat("<color=#FF0000FF>", name, "</color>")));
  return Replace(text, "$1", String(Concat("<color=#00FF00FF>", count, "</color>")));
}

// --- a new map ---

void MineMapData::RefreshMine() {
  MakeGrid(GRID_LINES);
  mineList = List<Ref<MineInfo>>::NewEmpty();
  std::vector<int> pool;  // cells without an ore
  for (int i = 0; i < GetGridCount(); ++i) pool.push_back(i);
  for (const MineStuff& stuff : ReadMineStuff(MainData::role->myMine->speStuff)) {
    // Ores beyond the number of cells are left out.
    if (pool.empty()) break;
    int cell = Random::Take(pool);
    auto ore = New<MineInfo>();
    ore->mineId = stuff.id;
    ore->seed = DataManager_Mine::instance()->GetMineSeed(stuff.id);
    // Numbered from 1 in the order of the text; the number the server wrote is not used here.
    ore->Number = mineList.Count() + 1;
    // On a side of 8, cell 19 is column 3 of row 2.
    ore->gx = cell % GRID_LINES;
    ore->gy = cell / GRID_LINES;
    GetGrid(ore->gx, ore->gy)->type = MineMapGrid::DataManager_Mine_Grid_State_未挖掘宝格;
    mineList.Add(ore);
  }
}

}  // namespace game
