/*
 * Builds and runs the state of one stage: the square board, the player's place on it, the life of
 * the pets and the blessings. ConstructWithMapSeed places every cell first, then takes the pets
 * from the formation, puts the player on the start and lists the cells that aren't empty. Movement
 * reads the player's cell and direction and offers the neighbours. Pets keep their formation slot
 * as index, which is how their life goes into a battle and comes back. Blessings wait in newBuff
 * until AddNewBuff merges them into the list.
 */
#include "treasure/model/stage.h"

#include "core/main_data.h"
#include "core/random.h"
#include "core/text/split.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/treasure.h"
#include "net/request.h"
#include "treasure/manager.h"

namespace game {

REGISTER(TreasureMapPetInfo, "TreasureMapPetInfo")
REGISTER(TreasureMapBuff, "TreasureMapBuff")

// --- the board ---

void TreasureMap::Place(Ref<TreasureMapGrid> grid, int x, int y) {
  // The index needs gridLines at its full size already: with a side of 10, x 3 and y 2 give 23.
  // SetList有效格 relies on it.
  grid->gridX = x;
  grid->gridY = y;
  grid->ownerMap = this;
  grid->index = y * GetSideGridCount() + x;
  gridLines[size_t(y)][size_t(x)] = std::move(grid);
}

void TreasureMap::ConstructWithMapSeed(const Ref<SD_TreasureMap>& treasureMapSeed) {
  seed = treasureMapSeed;
  auto& manager = *DataManager_TreasureMap::instance();
  std::vector<int> filler = manager.GetRandomRewardID(seed->MapId);
  // The number of rows is used as the width too, so the layout has to be square.
  int side = int(seed->gridLines().size());
  gridLines.assign(size_t(side), std::vector<Ref<TreasureMapGrid>>(size_t(side)));
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      BonDocument cell = seed->GetGridData(x, y);
      int type = cell.GetInt("gridType"), road = cell.GetInt("roadType");
      Ref<TreasureMapGrid> grid;
      // Once the chest has been opened today, an exit takes its place, so the stage can still be
      // left there.
      if (type == TREASUREMAP_GRID_TYPE_终极宝箱 && manager.GetMapState(seed->MapId)) {
        grid = TreasureMapGrid::CreateGrid(TREASUREMAP_GRID_TYPE_出口, road);
      } else if (type == 0 && road != 0) {
        int filled = TREASUREMAP_GRID_TYPE_怪;
        // Each open road cell uses up one entry of filler; when none are left, the remaining ones
        // become monsters.
        if (!filler.empty()) filled = Random::Take(filler);
        grid = TreasureMapGrid::CreateGrid(filled, 1);
      } else {
        grid = TreasureMapGrid::CreateGrid(type, road);
        TreasureMapGrid::Construct(*grid, cell);
      }
      Place(grid, x, y);
    }
  }
  // The cells must be in place by now, because the start and the list below are searched for on
  // the board.
  TakePets();
  player = TreasureMapPlayerInfo();
  player.onGrid = GetStartGrid();
  player.SetPos(manager.GridToWorld(player.onGrid->gridX, player.onGrid->gridY));
  SetList有效格();
}

Ref<TreasureMapGrid> TreasureMap::GetGrid(int x, int y) const {
  int side = GetSideGridCount();
  // Null outside the board lets GetNextGridByDirect ask beyond the edges without a check of its
  // own.
  return x >= 0 && y >= 0 && x < side && y < side ? gridLines[size_t(y)][size_t(x)] : nullptr;
}

Ref<TreasureMapGrid> TreasureMap::FirstGrid(int type) const {
  for (auto& row : gridLines) {
    for (auto& grid : row) {
      if (grid->type == type) return grid;
    }
  }
  return nullptr;
}

Ref<TreasureMapGrid> TreasureMap::GetStartGrid() const {
  Ref<TreasureMapGrid> start = FirstGrid(TREASUREMAP_GRID_TYPE_起点);
  return start ? start : GetGrid(0, 0);
}

// Every place must hold a cell, since each is dereferenced; empty ones are TreasureMapGrid_Null
// objects, not null.
int TreasureMap::CountGrids(const std::function<bool(const TreasureMapGrid&)>& counts) const {
  int count = 0;
  for (auto& row : gridLines) {
    for (auto& grid : row) count += counts(*grid);
  }
  return count;
}

int TreasureMap::GetSpecifiedGridCount(int gridType) const {
  return CountGrids([&](const auto& grid) { return grid.roadType != 0 && grid.type == gridType; });
}
int TreasureMap::GetRroadCount() const {
  return CountGrids([](const auto& grid) { return grid.roadType != 0; });
}
// Goes by kind alone, so chests already opened count as long as their cells keep that kind.
int TreasureMap::Count本关各种宝箱总数() const {
  return CountGrids(
      [](const auto& grid) { return IsRewardBox(grid.type) || grid.type == TREASUREMAP_GRID_TYPE_终极宝箱; });
}

void TreasureMap::SetList有效格() {
  list有效格.clear();
  for (auto& row : gridLines) {
    for (auto& grid : row) {
      if (grid->type != TREASUREMAP_GRID_TYPE_空) list有效格.push_back(grid->index);
    }
  }
}

// With a side of 3 and the list {1, 4, 5}, the cell at x 1, y 1 has index 4 and so place 1. An
// empty cell gives -1.
int TreasureMap::GetIndex有效格(int gx, int gy) const {
  auto found = std::find(list有效格.begin(), list有效格.end(), gx + gy * GetSideGridCount());
  return found == list有效格.end() ? -1 : int(found - list有效格.begin());
}

// --- ways ---

int TreasureMap::GetOpposite(int direct) {
  // Relies on the order S, E, N, W: east is 1 and gives 3, west is 3 and gives 5 % 4 = 1.
  // DIRECT_NONE stays as it is.
  return direct >= DIRECT_S && direct <= DIRECT_W ? (direct + 2) % 4 : direct;
}

TreasureMapNextGridInfo TreasureMap::GetNextGridByDirect(int direct) const {
  // Both tables follow the order of TreasureMapDirection; y grows to the south.
  constexpr int kX[] = {0, 1, 0, -1}, kY[] = {1, 0, -1, 0};
  if (direct < DIRECT_S || direct > DIRECT_W) return {};
  return {GetGrid(player.onGrid->gridX + kX[direct], player.onGrid->gridY + kY[direct]), direct};
}

std::vector<TreasureMapNextGridInfo> TreasureMap::GetNextDirect() const {
  std::vector<TreasureMapNextGridInfo> ways;
  int back = GetOpposite(player.direct);
  for (int direct : {DIRECT_S, DIRECT_E, DIRECT_N, DIRECT_W}) {
    TreasureMapNextGridInfo way = GetNextGridByDirect(direct);
    bool isBack = player.direct != DIRECT_NONE && direct == back;
    if (way.grid && !way.grid->IsBlock() && !isBack) ways.push_back(way);
  }
  // The list is never empty, but this entry's grid can be null, for instance when the player has
  // no direction yet, so callers must check it.
  if (ways.empty()) ways.push_back(GetOppositeGrid(player.direct));
  return ways;
}

// --- pets ---

void TreasureMapPetInfo::Construct(TD_Pet& pet) {
  hp = hpMax = pet.生命();
  myPid = pet.mypId;
  seed = MainData::sd_allseeds()->pet_map().Get(pet.pId);
}

std::vector<Ref<TD_Pet>> TreasureMap::GetFightingPet() {
  std::vector<Ref<TD_Pet>> pets;
  const GD_Role& role = *MainData::role;
  String formation = role.GetFormation(GD_Role::SceneType::藏宝阁场景);
  for (std::string_view slot : Split(formation, ',')) {
    std::optional<int> id = ParseInt(slot);
    // An empty slot keeps its place as null, because callers take the position in the result for
    // the slot.
    pets.push_back(id ? role.mypets.Get(*id) : nullptr);
  }
  return pets;
}

// Starts over with every pet at full life. Empty slots are skipped, so pets in slots 0 and 2 give
// two entries with index 0 and 2.
void TreasureMap::TakePets() {
  petInfos.Clear();
  auto pets = GetFightingPet();
  for (size_t slot = 0; slot < pets.size(); ++slot) {
    if (!pets[slot]) continue;
    auto info = New<TreasureMapPetInfo>();
    info->Construct(*pets[slot]);
    info->index = int(slot);
    petInfos.Add(info);
  }
}

void TreasureMap::Check阵型检测与修复() {
  auto pets = GetFightingPet();
  for (size_t slot = 0; slot < pets.size(); ++slot) {
    if (!pets[slot]) continue;
    bool known = false;
    // Both slot and pet must match. A single new or moved pet rebuilds the whole list, which also
    // refills the life of the others.
    for (const auto& info : petInfos) known |= info->index == int(slot) && info->myPid == pets[slot]->mypId;
    if (!known) return TakePets();
  }
}

String TreasureMap::GetPetsInfo() const {
  std::string text;
  for (const auto& pet : petInfos) {
    // Three numbers a pet, all joined by commas: "0,12,350,2,15,1" is pet 12 in slot 0 with 350
    // life and pet 15 in slot 2 with 1.
    text += Concat(text.empty() ? "" : ",", pet->index, ",", pet->myPid, ",", pet->hp);
  }
  return text;
}

bool TreasureMap::FallBlood(int ratio100) {
  // Percent of full life, not of what is left: 30 with hpMax 1250 takes 375, and a pet with 300
  // ends at 1, which is down. The product is 64-bit so that it can't overflow.
  for (const auto& pet : petInfos) pet->FallBlood(int(int64_t(ratio100) * pet->hpMax / 100));
  return IsAllDied();
}

void TreasureMap::SetBlood(int ratio100) {
  for (const auto& pet : petInfos) {
    // There is one backup only; a second call before SetBloodReback would overwrite the true life
    // with the temporary one.
    pet->hpBackup = pet->hp;
    pet->hp = int(int64_t(ratio100) * pet->hpMax / 100);
  }
}

void TreasureMap::SetBloodReback() {
  // Needs an earlier SetBlood on the same entries, as hpBackup starts at 0.
  for (const auto& pet : petInfos) pet->hp = pet->hpBackup;
}

// Also true when there are no pets at all.
bool TreasureMap::IsAllDied() const {
  for (const auto& pet : petInfos) {
    if (!pet->IsDown()) return false;
  }
  return true;
}

// Positions stand for slots, so each fighter needs exactly one entry in petInfos with its pId.
// Pets in slots 0 and 2 of three give, say, {350, -1, 1}.
std::vector<int> TreasureMap::getFormationedHPs() const {
  std::vector<int> hps;
  for (const Ref<TD_Pet>& fighter : GetFightingPet()) {
    if (!fighter) hps.push_back(-1);
    for (const auto& pet : petInfos) {
      if (fighter && pet->seed && pet->seed->pId == fighter->pId) hps.push_back(pet->hp);
    }
  }
  return hps;
}

// Pets that are down were not in the battle, so their slots are empty there.
void TreasureMap::setFormationedHPs(const std::vector<int>& hps) {
  for (const auto& pet : petInfos) {
    // A slot past the end of hps keeps its life, as -1 does; a 0 is taken over and counts as down.
    bool fought = size_t(pet->index) < hps.size() && hps[size_t(pet->index)] != -1;
    if (fought) pet->hp = hps[size_t(pet->index)];
  }
}

// --- blessings ---

void TreasureMap::AddNewBuff() {
  // The newer value replaces the old one and isn't added to it: 3000 followed by 2000 leaves 2000.
  // newBuff must be set before the call.
  if (Ref<TreasureMapBuff> old = GetBuff(newBuff->type))
    old->param = newBuff->param;
  else
    buffList.Add(newBuff);
}

Ref<TreasureMapBuff> TreasureMap::GetBuff(int type) const {
  for (const auto& buff : buffList) {
    if (buff->type == type) return buff;
  }
  return nullptr;
}

int TreasureMap::Raised(int amount, int buffType) const {
  Ref<TreasureMapBuff> buff = GetBuff(buffType);
  // 10000 is the whole amount, so 200 with a param of 5000 gives 300; fractions are dropped. In 32
  // bits, 500000 times 5000 would overflow.
  return buff ? int(amount + int64_t(amount) * buff->param / 10000) : amount;
}

}  // namespace game
