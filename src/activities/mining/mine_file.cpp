// The map of the mine as a text, and a new map from the server.
#include "activities/mining/mine_manager.h"
#include "activities/mining/mine_map.h"
#include "activities/mining/mine_view.h"
#include "core/codec/codec_error.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"

namespace game {

void MineMapData::ConstructMap() {
  // instance() comes first because it creates myMine for a player who has none.
  const String& file = DataManager_Mine::instance() ? MainData::role->myMine->file : String();
  if (file.IsEmpty()) return RefreshMine();
  if (Read(file)) return;
  LogWarning("the map of the mine cannot be read: ", file);
  // Read may have set another size before it gave up, and RefreshMine builds the grid from
  // GRID_LINES. It also replaces whatever cells and ores Read left half done.
  GRID_LINES = 8;
  RefreshMine();
}

static String Plain(const String& file) {
  // The record may hold the map plain or encoded. A "|" marks the plain form; the rest goes
  // through the decoder, and what it rejects becomes an empty text, which Read refuses.
  if (file.view().find('|') != file.view().npos) return file;
  try {
    return DataManager_Mine::解码(file);
  } catch (const CodecError&) {
    return "";
  }
}

bool MineMapData::Read(const String& file) {
  constexpr int kMostLines = 64;
  std::vector<int> fields;
  const String text = Plain(file);
  for (std::string_view field : Split(text.view(), '|')) {
    auto number = ParseInt(field);
    if (!number) return false;
    fields.push_back(*number);
  }
  size_t at = 0;
  // Gives 0 past the end. Only the hints can run out, as the checks below cover the rest; a text
  // without them loads with 0 for each cell, which means no hint.
  auto next = [&] { return at < fields.size() ? fields[at++] : 0; };
  int lines = next();
  size_t cells = size_t(lines) * size_t(lines);
  // A side of 8 needs at least 66 numbers: the side, 64 types and the count of ores.
  if (lines < 1 || lines > kMostLines || fields.size() < cells + 2) return false;
  MakeGrid(lines);
  for (MineMapGrid* cell : Cells()) cell->type = next();
  int ores = next();
  // Each ore takes four numbers, so 3 ores need 12 more after the count.
  if (ores < 0 || size_t(ores) > cells || fields.size() - at < size_t(ores) * 4) return false;
  mineList = List<Ref<MineInfo>>::NewEmpty();
  for (int i = 0; i < ores; ++i) {
    auto ore = New<MineInfo>();
    ore->mineId = next();
    ore->seed = DataManager_Mine::instance()->GetMineSeed(ore->mineId);
    ore->Number = next();
    ore->gx = next();
    ore->gy = next();
    Ref<MineMapGrid> cell = GetGrid(ore->gx, ore->gy);
    if (!cell) return false;
    // The place of an ore overrules the type read for its cell, so the list and the grid agree.
    cell->type = MineMapGrid::DataManager_Mine_Grid_State_未挖掘宝格;
    mineList.Add(ore);
  }
  for (MineMapGrid* cell : Cells()) cell->d = next();
  return true;
}

String MineMapData::MakeFile(int state) {
  constexpr int kDug = MineMapGrid::DataManager_Mine_Grid_State_已挖掘空坑;
  auto isHere = [this](int gx, int gy) { return curGrid && curGrid->gridX == gx && curGrid->gridY == gy; };
  std::string file = Concat(int(gridLines.size()));
  auto write = [&file](int number) { file += Concat("|", number); };
  for (MineMapGrid* cell : Cells()) {
    // The cells in memory keep their types. The text shows the map as it will be once the dig is
    // done.
    bool isDug = (state == kAllDug && GetMineByGpos(cell->gridX, cell->gridY)) ||
                 (state == kDugHere && isHere(cell->gridX, cell->gridY));
    write(isDug ? kDug : state >= kAsItIs && state <= kAllDug ? cell->type : 0);
  }
  int dug = -1;
  for (int i = 0; i < mineList.Count() && state == kDugHere; ++i) {
    if (isHere(mineList[i]->gx, mineList[i]->gy)) dug = i;
  }
  // Changes mineList itself: the ore in the dug cell takes over the next one in order. This has to
  // come before the ores are written, so that the one left out is the one handed out. With no ore
  // there, dug is -1 and nothing moves.
  Exchange(dug);
  bool hasOres = state == kAsItIs || state == kDugHere;
  // Must match the number of ores the loop below writes, or Read would take the hints for ores.
  // With 5 ores and one dug here it is 4, followed by 16 numbers.
  write(hasOres ? mineList.Count() - (dug >= 0 ? 1 : 0) : 0);
  for (const Ref<MineInfo>& ore : mineList) {
    if (!hasOres || (state == kDugHere && isHere(ore->gx, ore->gy))) continue;
    for (int number : {ore->mineId, ore->Number, ore->gx, ore->gy}) write(number);
  }
  for (MineMapGrid* cell : Cells()) {
    bool isDug = state == kDugHere && isHere(cell->gridX, cell->gridY);
    // An empty cell gets the distance to the nearest ore. A cell with an ore still has its old
    // type in memory, so it finds itself at distance 0, which counts as no hint.
    int hint = isDug ? GetDistanceII(cell->gridX, cell->gridY) : cell->d;
    write(state >= kAsItIs && state <= kAllDug ? hint : -1);
  }
  return file;
}

void MineMapData::Reset() {
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  Ref<MineMapData> map = this;
  auto renewed = [map] {
    DataManager_Mine& mine = *DataManager_Mine::instance();
    const Ref<TD_Mine>& record = MainData::role->myMine;
    mine.Add当天重置次数();
    record->resetMapDateline = MainData::ServerTimeInt();
    mine.Set本图已挖矿次数(0);
    mine.Set本图已获得矿种个数(0);
    // Emptied so that ConstructMap lays out a new map instead of reading the old one.
    record->file = "";
    map->ConstructMap();
    map->ClearDistance();
    // Stored at once, because the ores are placed at random: the next ConstructMap must find this
    // layout and not roll another.
    record->file = map->MakeFile(kAsItIs);
    if (MineWorldView* view = MineWorldView::instance.Get()) view->InitSence();
  };
  Ask(New<UL_villagecp_mine_resetMap>(nullptr, MainData::ServerTimeInt()), renewed);
}

}  // namespace game
