/*
 * Keeps the treasure state of one player: the stage in play, the items in stock, the maps passed
 * and the entries left. Fixed numbers come from the seed table, counters from the role's record,
 * which may be missing. Show asks the server first and then goes to the saved stage or to the list
 * of maps. A stage must be made with CreateMap or CreateMapWithFile before its cells can be
 * counted or placed.
 */
#include "treasure/manager.h"

#include "battle/choose_formation.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/treasure.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "treasure/board/screen.h"
#include "treasure/forms/select_area.h"
#include "ui/screens.h"

namespace game {

SCREEN(TreasureMap, [](const Argument&) { DataManager_TreasureMap::Show(); })

DataManager_TreasureMap* DataManager_TreasureMap::instance() {
  static Ref<DataManager_TreasureMap> made;
  static Ptr<GD_Role> owner;
  // Another role gets a manager of its own, so no stage, items or passed maps are carried over.
  if (!made || owner.Get() != MainData::role.Get()) {
    made = New<DataManager_TreasureMap>();
    owner = MainData::role.Get();
    if (const Ref<TD_Treasure>& record = MainData::role->myTreasure) made->myStageSave = record->file;
  }
  return made.Get();
}

void DataManager_TreasureMap::Show() {
  Ask(New<UL_villagecp_treasure2_getInfo>(GAME_VER), [] {
    if (!instance()->is本地存档可用())
      SelectArea::Show();
    else if (GetFormationEnable(GD_Role::SceneType::藏宝阁场景))
      SubScreen_TreasureMap::Show藏宝图();
  });
}

static const Ref<SD_Treasure>& Table() {
  return MainData::sd_allseeds()->Treasure();
}
static const Ref<TD_Treasure>& Record() {
  return MainData::role->myTreasure;
}

// --- rows ---

Ref<SD_TreasureMap> DataManager_TreasureMap::GetMapSeed(int mapID) const {
  for (const auto& map : Table()->Map) {
    if (map->MapId == mapID) return map;
  }
  return nullptr;
}

Ref<SD_TreasureReward> DataManager_TreasureMap::GetRewardSeed(int mapId, int gridType) const {
  for (const auto& reward : Table()->Reward) {
    if (reward->MapId == mapId && SD_TreasureReward::GetGridType(*reward) == gridType) return reward;
  }
  return nullptr;
}

std::vector<int> DataManager_TreasureMap::GetRandomRewardID(int mapId) const {
  std::vector<int> kinds = RewardKinds(mapId);
  std::erase_if(kinds, [](int kind) {  // the layout places these
    return kind == TREASUREMAP_GRID_TYPE_BOSS || kind == TREASUREMAP_GRID_TYPE_终极宝箱 ||
           kind == TREASUREMAP_GRID_TYPE_魔物;
  });
  Ref<SD_TreasureMap> map = GetMapSeed(mapId);
  size_t empty = 0;
  for (auto& row : map ? map->gridLines() : SD_TreasureMap::Board()) {
    // A cell to fill lies on a road and has no kind yet.
    for (const BonDocument& cell : row) empty += cell.GetInt("gridType") == 0 && cell.GetInt("roadType") != 0;
  }
  // With 12 rewards and 15 such cells, three of 怪 are added; surplus rewards are not cut off.
  if (kinds.size() < empty) kinds.resize(empty, TREASUREMAP_GRID_TYPE_怪);
  return kinds;
}

int DataManager_TreasureMap::Get关卡可获得道具最大种数(int mapId) const {
  int count = 0;
  for (const auto& reward : Table()->Reward) {
    if (reward->MapId != mapId) continue;
    bool hasItem = false;
    // A row counts once, however many items it lists, and not at all if it lists none.
    for (const auto& entry : reward->rewardlist()) hasItem |= entry->isProp();
    count += hasItem;
  }
  return count;
}

// As often as they are wanted.
std::vector<int> DataManager_TreasureMap::RewardKinds(int mapId) const {
  std::vector<int> kinds;
  for (const auto& reward : Table()->Reward) {
    // A num of 3 gives the kind three times; one below zero gives none, instead of a huge size_t.
    if (reward->MapId == mapId)
      kinds.insert(kinds.end(), size_t(std::max(0, reward->num)), SD_TreasureReward::GetGridType(*reward));
  }
  return kinds;
}

int DataManager_TreasureMap::GetRewardGridCount(int mapId) const {
  return int(RewardKinds(mapId).size());
}

int DataManager_TreasureMap::GetSpecifiedRewardCount(int mapId, int rewardType) const {
  int count = 0;
  // Counts rows, not num: a row wanted three times is 1 here, and 3 in GetRewardGridCount.
  for (const auto& reward : Table()->Reward)
    count += reward->MapId == mapId && SD_TreasureReward::GetGridType(*reward) == rewardType;
  return count;
}

int DataManager_TreasureMap::GetLeftRewardCount(int mapId) const {
  std::vector<int> left = RewardKinds(mapId);
  for (const auto& row : curMapData->gridLines) {
    for (const auto& grid : row) {
      auto placed = std::find(left.begin(), left.end(), grid->type);
      // A cell on a road strikes out one reward of its kind; with kinds 5,5,7 and one cell of 5,
      // two are left.
      if (grid->roadType != 0 && grid->type != TREASUREMAP_GRID_TYPE_空 && placed != left.end())
        left.erase(placed);
    }
  }
  return int(left.size());
}

// --- entries ---

int DataManager_TreasureMap::Get每天可进入藏宝阁的次数() const {
  return Table()->treasureTimes;
}
int DataManager_TreasureMap::Get今日进入藏宝阁的次数() const {
  return Record() ? Record()->enterTimes : 0;
}
int DataManager_TreasureMap::Get剩余次数() const {
  int all = Get每天可进入藏宝阁的次数();
  // More entries than allowed give 0. The inner max keeps the upper bound from falling below 0,
  // which std::clamp does not permit.
  return std::clamp(all - Get今日进入藏宝阁的次数(), 0, std::max(0, all));
}
int DataManager_TreasureMap::Get冷确倒计时() const {
  // Entered at 1000 with a cycle of 600, at 1200 there are 400 left; the value goes on below zero
  // once the wait is over.
  return (Record() ? Record()->enterDateline : 0) + Table()->treasureCycle - MainData::ServerTimeInt();
}
void DataManager_TreasureMap::SetDateline(int time) {
  if (Record()) Record()->enterDateline = time;
}
List<int> DataManager_TreasureMap::sweepMapId() const {
  // A missing list becomes an empty one, so callers can search it without asking.
  return Record() && Record()->sweepMapId ? Record()->sweepMapId : List<int>::NewEmpty();
}

// The record names the rewards of last chests: the map's id and two digits.
bool DataManager_TreasureMap::GetMapState(int mapid) {
  String rewards = Record() ? Record()->speReward : nullptr;
  // Split again just when the text has changed; that also drops what SetMapState had set.
  if (!std::exchange(hasStates, true) || rewards != _speReward) {
    _speReward = rewards;
    myMapStates.clear();
    // Dividing by 100 cuts off the two digits: 120301 is map 1203.
    for (int id : SplitInts(rewards.IsNone() ? "" : rewards.view(), ','))
      myMapStates.push_back({id / 100, true});
  }
  for (auto [id, passed] : myMapStates) {
    if (id == mapid) return passed;
  }
  return false;
}

void DataManager_TreasureMap::SetMapState(int mapid, bool passed) {
  // Reads the record first; otherwise the next GetMapState might do so and clear the state set
  // here.
  GetMapState(mapid);
  for (auto& state : myMapStates) {
    if (state.first == mapid) {
      state.second = passed;
      return;
    }
  }
  myMapStates.push_back({mapid, passed});
}

// --- items ---

TreasureMapItemData* DataManager_TreasureMap::Item(int id) {
  for (auto& item : myItems) {
    if (item.id == id) return &item;
  }
  return nullptr;
}

// Forgets stock and use counts, so prices start anew, and gives one free throw.
void DataManager_TreasureMap::RefreshItem() {
  myItems.clear();
  AddItem(TreasureMap_item_id_遥控色子);
}

void DataManager_TreasureMap::AddItem(int id) {
  if (!Item(id)) myItems.push_back({id});
  // Looked up again, as the item may have just been made.
  ++Item(id)->leftCount;
}

void DataManager_TreasureMap::UseItem(int id) {
  // An item that was never added is passed over; one in the list is not checked for stock, so
  // callers look at GetItemLeftTimes first.
  if (auto* item = Item(id)) --item->leftCount, ++item->times今日已使用次数;
}

int DataManager_TreasureMap::GetItemLeftTimes(int id) const {
  return Item(id) ? Item(id)->leftCount : 0;
}
int DataManager_TreasureMap::Get道具已使用次数(int id) const {
  return Item(id) ? Item(id)->times今日已使用次数 : 0;
}

int DataManager_TreasureMap::GetPrice(int id) const {
  // After 3 throws 2 were paid for; other items have no free use, so 3 stays 3.
  int paid = Get道具已使用次数(id) - (id == TreasureMap_item_id_遥控色子);  // its first use was free
  for (const auto& row : Table()->Item) {
    if (row->Id == id) return row->GetPrice(paid);
  }
  return 0;
}

// --- the stage ---

void DataManager_TreasureMap::CreateMap(int mapSeedID) {
  Ref<SD_TreasureMap> map = GetMapSeed(mapSeedID);
  if (!map) throw Fault(Concat("no treasure map ", mapSeedID));
  curMapData = New<TreasureMap>();
  curMapData->seed = map;  // cells ask for it
  curMapData->ConstructWithMapSeed(map);
}

void DataManager_TreasureMap::CreateMapWithFile() {
  curMapData = New<TreasureMap>();
  try {
    curMapData->ConstructWithFile(myStageSave);
  } catch (...) {
    // A stage built halfway must not stay behind as the current one; the caller still gets the
    // fault.
    curMapData = nullptr;
    throw;
  }
}

Vec2 DataManager_TreasureMap::GridToWorld(int gx, int gy) const {
  int width = curMapData->seed->gridWidth(), height = curMapData->seed->gridHeight();
  // Rows and columns run slantwise: for cells 100 by 60, cell 2,1 lies at 50, -90. The height is
  // halved before it is multiplied, so 61 counts as 60, while the width is halved last.
  return {float(width * (gx - gy) / 2), float(-(gx + gy) * (height / 2))};
}

void DataManager_TreasureMap::SetPlayerOnCurGrid() {
  // Without a stage there is nothing to place; with one, onGrid must already be set.
  if (!curMapData) return;
  const TreasureMapGrid& grid = *curMapData->player.onGrid;
  curMapData->player.SetPos(GridToWorld(grid.gridX, grid.gridY));
}

}  // namespace game
