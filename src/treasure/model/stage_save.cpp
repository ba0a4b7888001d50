// A stage as one line of text, which the server keeps:
//
//   pets;uses of the items 603, 602, 601;blessings;map;cells;direction, column, row;rush;
//
// Cells stand row after row, those off the road left out; a used one has a minus.
#include "core/text/split.h"
#include "data/seeds/treasure.h"
#include "engine/log.h"
#include "treasure/manager.h"

namespace game {

// The order is part of the save: the uses are written and read back by position, so index 2 in
// ReadItems is the 遥控色子.
constexpr int kItems[] = {TreasureMap_item_id_全体复活, TreasureMap_item_id_生命全满,
                          TreasureMap_item_id_遥控色子};

String TreasureMap::Save地图本地存档() {
  auto& manager = *DataManager_TreasureMap::instance();
  std::string uses, cells;
  // Each count is written as a number from 0 to 255.
  for (int item : kItems)
    uses += Concat(uses.empty() ? "" : ",", int(uint8_t(manager.Get道具已使用次数(item))));
  for (auto& row : gridLines) {
    for (auto& grid : row) {
      String entry = grid->GetGridSaveContext();
      // A cell without an entry leaves no trace, not even a comma. ReadCells has to pass over the
      // same cells, or each later entry would land on the wrong one.
      if (!entry.IsNone()) cells += Concat(cells.empty() ? "" : ",", entry);
    }
  }
  manager.myStageSave = Concat(GetPetsInfo(), ";", uses, ";;", seed->MapId, ";", cells, ";", player.direct,
                               ",", player.onGrid->gridX, ",", player.onGrid->gridY, ";", int(onRush), ";");
  return manager.myStageSave;
}

// Only too few numbers are refused; surplus ones come back with the rest.
static std::vector<int> Numbers(std::string_view text, size_t count) {
  std::vector<int> numbers = SplitInts(text, ',');
  if (numbers.size() < count) throw Fault("a saved board is cut off");
  return numbers;
}

static void ReadItems(std::string_view text) {
  auto& manager = *DataManager_TreasureMap::instance();
  std::vector<int> uses = Numbers(text, 3);
  manager.myItems.clear();
  for (size_t i = 0; i < 3; ++i) manager.RestoreItem(kItems[i], uses[i]);
  // A save that counts no use of the 遥控色子 gets one added: "0,1,0" does, "0,1,1" doesn't.
  if (uses[2] < 1) manager.AddItem(TreasureMap_item_id_遥控色子);
}

// Failures throw; the result is true whenever it returns. The order matters: ReadCells needs the
// seed, and GetGrid can find the player's cell only after ReadCells has filled the board.
bool TreasureMap::ConstructWithFile(const String& file) {
  LogInfo("file = [", file, "]");
  auto pieces = Split(file, ';');
  if (pieces.size() < 7) throw Fault("a saved board is cut off");
  auto& manager = *DataManager_TreasureMap::instance();

  TakePets();
  std::vector<int> pets = SplitInts(pieces[0], ',');
  // Three numbers belong to each pet, so pet 1 takes pets[3], pets[4] and pets[5]. The loop ends
  // at the first pet without a full set.
  for (int i = 0; i < petInfos.Count() && size_t(i * 3 + 2) < pets.size(); ++i) {
    petInfos[i]->index = pets[size_t(i * 3)];
    petInfos[i]->myPid = pets[size_t(i * 3 + 1)];
    // The saved hp may be more than the pet's present hpMax, which then is the limit.
    petInfos[i]->hp = std::min(pets[size_t(i * 3 + 2)], petInfos[i]->hpMax);
  }
  // Three pets need nine numbers; with six, TakePets runs again over what the loop has set.
  if (pets.size() < size_t(petInfos.Count()) * 3) TakePets();
  // Judged by the saved numbers, not by petInfos: the hp stand at 2, 5, 8 and so on, and all of
  // them must be down. Without one full set nothing counts as lost.
  bool isLost = pets.size() > 2;
  for (size_t i = 2; i < pets.size(); i += 3) isLost &= TreasureMapPetInfo::IsDown(pets[i]);
  Check阵型检测与修复();
  if (isLost) SetBlood(0);  // even those that have joined the formation since

  ReadItems(pieces[1]);
  buffList.Clear();
  for (std::string_view entry : SplitFilled(pieces[2], ',')) {
    std::vector<int> buff = SplitInts(entry, ':');
    if (buff.size() < 2) throw Fault("a blessing that cannot be read");
    // Only the last two digits of the first number are kept: 203 becomes 3. AddNewBuff has no
    // parameter, so newBuff is set before each call.
    newBuff = New<TreasureMapBuff>(buff[0] % 100, buff[1]);
    AddNewBuff();
  }
  newBuff = nullptr;

  seed = manager.GetMapSeed(ParseInt(pieces[3]).value_or(0));
  if (!seed) throw Fault(Concat("no treasure map ", pieces[3]));
  ReadCells(Split(pieces[4], ','));

  std::vector<int> place = Numbers(pieces[5], 3);
  player = TreasureMapPlayerInfo();
  player.direct = place[0];
  player.onGrid = GetGrid(place[1], place[2]);
  // A place that the board doesn't have puts the player on the start.
  if (!player.onGrid) player.onGrid = GetStartGrid();
  onRush = ParseInt(pieces[6]).value_or(0) == 1;
  SetList有效格();
  return true;
}

// Goes through the board in the order in which it was saved, with cursor at the next unread entry.
// The number of rows serves as the number of columns, too.
void TreasureMap::ReadCells(const std::vector<std::string_view>& entries) {
  bool isPassed = DataManager_TreasureMap::instance()->GetMapState(seed->MapId);
  int side = int(seed->gridLines().size());
  gridLines.assign(size_t(side), std::vector<Ref<TreasureMapGrid>>(size_t(side)));
  size_t cursor = 0;
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      BonDocument cell = seed->GetGridData(x, y);
      int type = cell.GetInt("gridType"), road = cell.GetInt("roadType");
      Ref<TreasureMapGrid> grid;
      // On a map already passed the 终极宝箱 turns into an 出口. Its entry is skipped unread, so that
      // the next road cell still gets its own.
      if (type == TREASUREMAP_GRID_TYPE_终极宝箱 && isPassed) {
        grid = TreasureMapGrid::CreateGrid(TREASUREMAP_GRID_TYPE_出口, road);
        ++cursor;
      } else if (road != 0) {
        if (cursor >= entries.size()) throw Fault("a saved board lacks cells");
        grid = TreasureMapGrid::CreateGridByInfo(entries[cursor++]);
        // The road comes from the seed, not from the save.
        grid->roadType = road;
        if (type != 0) TreasureMapGrid::Construct(*grid, cell);
        if (type == TREASUREMAP_GRID_TYPE_终极宝箱) grid->SetActive(true);
      } else {
        grid = TreasureMapGrid::CreateGrid(type, road);
        TreasureMapGrid::Construct(*grid, cell);
      }
      Place(grid, x, y);
    }
  }
}

}  // namespace game
