/*
 * Makes the cells of a treasure board, either from a map's layout or from the entries of a save,
 * and writes those entries. A layout cell goes through CreateGrid and then Construct; a saved one
 * goes through CreateGridByInfo, which reads back what GetGridSaveContext and the SaveText
 * overrides wrote. Cells with a reward are saved by treasure id, found through the manager's
 * curMapData. That map and its seed must therefore be set before a random cell is made or a reward
 * cell is saved. Blessings draw their kind first, then a value that fits it.
 */
#include "treasure/model/cells.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "core/text/split.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/treasure.h"
#include "engine/log.h"
#include "net/request.h"
#include "treasure/manager.h"

namespace game {

Ref<TreasureMapGrid> TreasureMapGrid::CreateGrid(int type, int roadType) {
  Ref<TreasureMapGrid> made;
  switch (type) {
    case TREASUREMAP_GRID_TYPE_空:
      made = New<TreasureMapGrid_Null>();
      break;
    case TREASUREMAP_GRID_TYPE_起点:
      made = New<TreasureMapGrid_Start>();
      break;
    case TREASUREMAP_GRID_TYPE_BOSS:
    case TREASUREMAP_GRID_TYPE_怪:
    case TREASUREMAP_GRID_TYPE_魔物:
      made = New<TreasureMapGrid_Fight>();
      break;
    case TREASUREMAP_GRID_TYPE_BUFF:
      made = New<TreasureMapGrid_Buff>();
      break;
    case TREASUREMAP_GRID_TYPE_随机:
      made = New<TreasureMapGrid_Random>();
      break;
    case TREASUREMAP_GRID_TYPE_恢复:
      made = New<TreasureMapGrid_Renew>();
      break;
    case TREASUREMAP_GRID_TYPE_陷阱:
      made = New<TreasureMapGrid_Trap>();
      break;
    case TREASUREMAP_GRID_TYPE_传送门:
      made = New<TreasureMapGrid_Portal>();
      break;
    case TREASUREMAP_GRID_TYPE_终极宝箱:
      made = New<TreasureMapGrid_DayliyBox>();
      break;
    case TREASUREMAP_GRID_TYPE_出口:
      made = New<TreasureMapGrid_OutWay>();
      break;
    default:
      // IsRewardBox accepts 9 to 23, 26 and 28, which all share one class; a number such as 29 or
      // -1 throws before a cell is made.
      if (!IsRewardBox(type)) throw Fault(Concat("no cell of kind ", type));
      made = New<TreasureMapGrid_Box>();
  }
  // The constructors leave type at 0, which IsBlock takes for an empty cell, and the fight class
  // tells its three kinds apart by type alone.
  made->type = type;
  made->roadType = roadType;
  return made;
}

// The cell must come from CreateGrid with the same gridType, because its class decides which
// custom fields are read and can't change here.
void TreasureMapGrid::Construct(TreasureMapGrid& grid, const BonDocument& data) {
  grid.type = data.GetInt("gridType");
  grid.roadType = data.GetInt("roadType");
  grid.ConstructCutomData(data);
}

// Carries stayTimes over, so a used cell stays used if the new kind goes by that count. The caller
// still has to put the result on the board.
Ref<TreasureMapGrid> TreasureMapGrid::CloneBaseInfo(int newGridType, const TreasureMapGrid& oldGrid) {
  Ref<TreasureMapGrid> made = CreateGrid(newGridType, oldGrid.roadType);
  made->ownerMap = oldGrid.ownerMap;
  made->gridX = oldGrid.gridX;
  made->gridY = oldGrid.gridY;
  made->stayTimes = oldGrid.stayTimes;
  return made;
}

BonDocument TreasureMapGrid_Portal::GetCustomJSONData() const {
  return {{"sendToGridX", sendToGridX}, {"sendToGridY", sendToGridY}};
}

void TreasureMapGrid_Portal::ConstructCutomData(const BonDocument& data) {
  sendToGridX = data.GetInt("sendToGridX");
  sendToGridY = data.GetInt("sendToGridY");
}

// --- saves ---

Ref<SD_TreasureReward> TreasureMapGrid::RewardSeed() const {
  // Looks in the map in play, not in ownerMap, so a cell of another map would get the wrong row or
  // none.
  auto* random = dynamic_cast<const TreasureMapGrid_Random*>(this);
  auto& manager = *DataManager_TreasureMap::instance();
  return manager.GetRewardSeed(manager.curMapData->seed->MapId, random ? random->gridType : type);
}

String TreasureMapGrid::SaveText() const {
  // These kinds are saved as a treasure id, the others as their bare number. Kinds stay below 100,
  // so they can't be mistaken for blessings or treasures.
  bool hasReward = type == TREASUREMAP_GRID_TYPE_BOSS || type == TREASUREMAP_GRID_TYPE_怪 ||
                   type == TREASUREMAP_GRID_TYPE_魔物 || type == TREASUREMAP_GRID_TYPE_终极宝箱 ||
                   IsRewardBox(type);
  if (!hasReward) return Concat(type);
  Ref<SD_TreasureReward> reward = RewardSeed();
  if (!reward) throw Fault(Concat("no reward for cells of kind ", type));
  return Concat(reward->treasureId);
}

String TreasureMapGrid_Buff::SaveText() const {
  return Concat(100 + buffType, ":", buffParam);
}

String TreasureMapGrid_Random::SaveText() const {
  Ref<SD_TreasureReward> reward = RewardSeed();
  if (!reward) throw Fault(Concat("no reward for cells of kind ", gridType));
  // The second part marks the cell as still hidden: "42105:5" is a random cell, "42105" the open
  // cell of the same reward.
  return Concat(reward->treasureId, ":", type);
}

String TreasureMapGrid::GetGridSaveContext() const {
  if (type == TREASUREMAP_GRID_TYPE_空) return nullptr;
  // The minus sign marks a used cell. It works because kind 0, which could not carry a sign, has
  // returned above.
  return Concat(IsActive() ? "" : "-", SaveText());
}

static int Number(std::string_view text) {
  std::optional<int> number = ParseInt(text);
  if (!number) throw Fault(Concat("no number in a saved board: ", text));
  return *number;
}

static const SD_TreasureReward& RewardById(int id) {
  for (const auto& row : MainData::sd_allseeds()->Treasure()->Reward) {
    if (row->treasureId == id) return *row;
  }
  throw Fault(Concat("no treasure ", id));
}

Ref<TreasureMapGrid> TreasureMapGrid::CreateGridByInfo(std::string_view gridInfo) {
  auto parts = Split(gridInfo, ':');
  int number = Number(parts[0]), id = std::abs(number);
  Ref<TreasureMapGrid> grid;
  // The highest range is tested first, since a treasure id would pass the blessing test too.
  // "-105:3000" gives id 105, so blessing 5 with value 3000, already used.
  if (id >= kFirstTreasure) {
    int kind = SD_TreasureReward::GetGridType(RewardById(id));
    // With a second part the constructor draws a hidden kind of its own, which the saved one
    // replaces below.
    grid = CreateGrid(parts.size() > 1 ? Number(parts[1]) : kind, 1);
    if (parts.size() > 1) {
      auto* random = dynamic_cast<TreasureMapGrid_Random*>(grid.Get());
      if (!random || parts.size() > 2) throw Fault(Concat("no cell: ", gridInfo));
      random->gridType = kind;
    }
  } else if (id >= kFirstBlessing) {
    auto buff = New<TreasureMapGrid_Buff>();
    // This branch bypasses CreateGrid, so it sets the type itself; left at 0, the cell would block
    // the road.
    buff->type = TREASUREMAP_GRID_TYPE_BUFF;
    buff->roadType = 1;
    buff->buffType = id % kFirstBlessing;
    buff->buffParam = parts.size() > 1 ? Number(parts[1]) : kWithoutNumber;
    grid = buff;
  } else {
    grid = CreateGrid(id, 1);
  }
  // Only used or unused survives a save: a stayTimes of 3 comes back as 1.
  grid->SetActive(number > 0);
  return grid;
}

// --- what chance decides ---

TreasureMapGrid_Random::TreasureMapGrid_Random() {
  // Needs curMapData even when a save is being read. The pool is fetched anew for each cell, so
  // one draw takes nothing from the next.
  auto& manager = *DataManager_TreasureMap::instance();
  std::vector<int> pool = manager.GetRandomRewardID(manager.curMapData->seed->MapId);
  gridType = pool.empty() ? TREASUREMAP_GRID_TYPE_怪 : Random::Pick(pool);
}

TreasureMapGrid_Buff::TreasureMapGrid_Buff() : buffType(GetBuffType()), buffParam(GetBuffParam(buffType)) {}

int TreasureMapGrid_Buff::GetBuffType() {
  int type;
  // Draws again until the kind is neither of these two; GetBuffParam still has values for both.
  do {
    type = 1 + Random::Below(16);
  } while (type == TreasureMapBuff_type_加经验 || type == TreasureMapBuff_type_加血上限);
  return type;
}

int TreasureMapGrid_Buff::GetBuffParam(int buffType) {
  // Parts are ten-thousandths, so 2000 is a fifth; ratings are plain points. The range checks
  // below rely on the order of TreasureMapBuffType.
  constexpr int kParts[] = {2000, 3000, 5000}, kRatings[] = {100, 200, 300};
  if (buffType == TreasureMapBuff_type_加钱 || buffType == TreasureMapBuff_type_加经验)
    return 5000 + Random::Below(5000);
  if (buffType == TreasureMapBuff_type_加无敌) return 1;
  if (buffType == TreasureMapBuff_type_加气势) return 50;
  if (buffType >= TreasureMapBuff_type_加血上限 && buffType <= TreasureMapBuff_type_加绝防)
    return Random::Pick(kParts);
  if (buffType >= TreasureMapBuff_type_加暴击 && buffType < TreasureMapBuff_COUNT)
    return Random::Pick(kRatings);
  return 0;
}

String TreasureMapGrid_Buff::GetBuffText(int buffType, int param) {
  // Indexed by TreasureMapBuffType, so the names must keep the order of that enum.
  constexpr const char* kNames[] = {"TreasureMap.获得金币",   "TreasureMap.陷阱无视", "TreasureMap.获得经验",
                                    "TreasureMap.生命值上限", "TreasureMap.普通攻击", "TreasureMap.法术攻击",
                                    "TreasureMap.绝技攻击",   "TreasureMap.普通防御", "TreasureMap.法术防御",
                                    "TreasureMap.绝技防御",   "TreasureMap.气势",     "TreasureMap.暴击",
                                    "TreasureMap.闪避",       "TreasureMap.格档",     "TreasureMap.破击",
                                    "TreasureMap.韧性",       "TreasureMap.命中",     "TreasureMap.必杀"};
  if (buffType < 0 || buffType >= TreasureMapBuff_COUNT) return nullptr;
  String name = Lng::GetText(kNames[buffType]);
  if (buffType == TreasureMapBuff_type_加无敌 || buffType == TreasureMapBuff_type_加气势)
    return Concat(name, "+", param);
  if (buffType >= TreasureMapBuff_type_加暴击)
    return Concat(name, Lng::GetText("TreasureMap.等级提升"), param);
  return Concat(name, Lng::GetText("TreasureMap.提升"));
}

}  // namespace game
