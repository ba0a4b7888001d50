/*
 * Derives a building's level steps, limits, place, size and gold from its record and its row in
 * the building table. What a level costs and gives is packed into one text for each step, which
 * GetLeveupParm picks and parses; the costs and most limits go through it. Level 1 has no such
 * step behind it, so its limits come from plain fields of the row. The gold in store is not kept
 * up to date but computed on demand from the last settlement, the pets' output and the time since.
 */
#include "data/player/building.h"

#include <algorithm>
#include <cstdlib>

#include "core/calendar.h"
#include "core/text/split.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/buildings.h"
#include "data/seeds/server_config.h"

namespace game {

REGISTER(TD_Building, "kestrin.palu.data.gs.TD_Building")
REGISTER(TD_BuildingStore, "kestrin.palu.data.gs.TD_BuildingStore")
REGISTER(RE_Building, "kestrin.palu.data.gs.RE_Building")

namespace {

constexpr int kHabitat = 2;
constexpr int kDecoration = 5;

// What it takes to reach levels 2 to 6, and what the building is then.
const String* StepText(const SD_Building& seed, int reached) {
  switch (reached) {
    case 2:
      return &seed.upLevel2;
    case 3:
      return &seed.upLevel3;
    case 4:
      return &seed.upLevel4;
    case 5:
      return &seed.upLevel5;
    case 6:
      return &seed.upLevel6;
    default:
      return nullptr;
  }
}

std::optional<Vec2> ParseSize(std::string_view text) {
  auto parts = Split(text, '*');
  if (parts.size() < 2) return std::nullopt;
  auto width = ParseInt(parts[0]), height = ParseInt(parts[1]);
  if (!width || !height) return std::nullopt;
  return Vec2{float(*width), float(*height)};
}

}  // namespace

Ref<SD_Building> TD_Building::GetBuildingSeed(int bId) {
  return MainData::sd_allseeds()->buidings_map().Get(bId);
}
// The sign of bId tells just whether it is being built; the row is the same either way.
Ref<SD_Building> TD_Building::GetSeed() const {
  return GetBuildingSeed(std::abs(bId));
}
Ref<SD_Building> TD_Building::GetOldSeed() const {
  return GetBuildingSeed(std::abs(OldBid));
}

// An unconfirmed building already shows the level it is working towards: level 2 shows as 3, and a
// new one at level 0 as 1.
int TD_Building::GetSkinLevel() const {
  return std::max(1, std::abs(bLevel) + (IsConfirm() ? 0 : 1));
}

// The step away from a level is stored under the level it leads to: from 3 it is upLevel4, and
// levels 0 and 1 both use upLevel2. From level 6 on there is none.
std::optional<BuildLevelUpNeed> TD_Building::GetLeveupParm(int tmpLevel) const {
  Ref<SD_Building> seed = GetSeed();
  if (!seed) return std::nullopt;
  const String* text = StepText(*seed, std::max(1, std::abs(tmpLevel)) + 1);
  if (!text || text->IsEmpty()) return std::nullopt;
  BuildLevelUpNeed need;
  if (!need.Construct(*text)) return std::nullopt;
  return need;
}
std::optional<BuildLevelUpNeed> TD_Building::GetLeveupParm() const {
  return GetLeveupParm(bLevel);
}
// Holds just above level 1: at level 3 it reads upLevel3, but at level 1 it would give the step
// still ahead. Callers therefore handle the lower levels first.
std::optional<BuildLevelUpNeed> TD_Building::ReachedBy() const {
  return GetLeveupParm(bLevel - 1);
}

int TD_Building::getLvupLevel() const {
  auto need = GetLeveupParm();
  return need ? need->needPlayerLevel : 0;
}

int TD_Building::getLvupMoney() const {
  Ref<SD_Building> seed = GetSeed();
  if (seed && seed->bType == kDecoration) {  // it turns into another building
    // For a decoration, upLevel2 is not a step but the bare number of the building it becomes,
    // whose own price is charged.
    auto next = ParseInt(seed->upLevel2);
    Ref<SD_Building> nextSeed = next ? GetBuildingSeed(*next) : nullptr;
    return nextSeed ? nextSeed->price : 0;
  }
  auto need = GetLeveupParm();
  return need ? need->needMoney : 0;
}

int TD_Building::getLvupFBMoney(int) const {
  auto need = GetLeveupParm();
  return need ? need->needFBMoney : 0;
}

// The first thing lacking decides the answer, so a player short of both gold and diamonds gets -3.
// The role must be loaded.
int TD_Building::canUplevel() const {
  if (bLevel >= MainData::sd_allseeds2->buildingLevelMax) return -1;
  auto need = GetLeveupParm();
  if (!need) return -1;
  const GD_Role& player = *MainData::role;
  if (player.level < need->needPlayerLevel) return -2;
  if (player.money < need->needMoney) return -3;
  if (player.FBMoney < need->needFBMoney) return -4;
  return 0;
}

int TD_Building::getOutputMoneyFull() const {
  if (bLevel > 1) {
    auto step = ReachedBy();
    return step ? step->moneyBox + exOutputMoney : 0;
  }
  Ref<SD_Building> seed = GetSeed();
  return seed ? seed->outputMoneyFull : 0;
}

int TD_Building::getGrowthCycle() const {
  if (bLevel > 1) {
    auto step = ReachedBy();
    return step ? step->cycle : 0;
  }
  Ref<SD_Building> seed = GetSeed();
  return seed ? seed->growthCycle : 0;
}

int TD_Building::getPetMaxNum() const {
  if (bLevel > 1) {
    auto step = ReachedBy();
    return step ? step->petNumMax : 0;
  }
  Ref<SD_Building> seed = GetSeed();
  return seed ? seed->petMaxNum : 0;
}

int TD_Building::GetOutputGoods() const {
  if (inputcId == 0) return 0;
  int goods =
      ParseInt(RowOf(MainData::sd_allseeds()->crops_map(), inputcId, "TD_Building.inputcId")->outputGoods)
          .value_or(0);
  if (bLevel < 2 || bLevel > 5) return goods;
  auto step = ReachedBy();
  // A crop of 200 with a box of 150 gives 300.
  return step ? goods * step->moneyBox / 100 : goods;  // a farm's box holds its yield in percent
}

// Moves may overlap, so they are counted: when the first of two is answered, one remains and the
// latest cell still holds. Each call needs exactly one EndMove.
void TD_Building::BeginMove(Vec2 cell) {
  ++moves_;
  movedTo_ = cell;
}

Vec2 TD_Building::GetGPos() const {
  bool isPreview = OldBid != kNoBuilding;  // of its next level: `coordinate` follows that one
  if (moves_ > 0 && !isPreview) return movedTo_;
  Vec2 place;
  auto parts = Split(coordinate, ',');
  if (parts.size() > 1) {
    place.x = std::strtof(std::string(parts[0]).c_str(), nullptr);
    place.y = std::strtof(std::string(parts[1]).c_str(), nullptr);
  }
  return place;
}

Vec2 TD_Building::GetSize() const {
  std::optional<Vec2> size;
  if (Ref<SD_Building> seed = GetSeed()) {
    // A habitat's size depends on the level it shows and stands fourth in that step's text, such
    // as "3*3". At level 1 there is no step, and cellNum serves as for other buildings.
    const String* step = seed->bType == kHabitat ? StepText(*seed, GetSkinLevel()) : nullptr;
    if (step && !step->IsEmpty()) {
      auto parts = Split(*step, ',');
      if (parts.size() > 3) size = ParseSize(parts[3]);
    } else {
      size = ParseSize(seed->cellNum);
    }
  }
  if (!size) ReportOnce(Concat("mybid = ", mybId, "/ bid = ", bId, "~~~~~~~~~~~~~"));
  return size.value_or(Vec2());
}

Rect TD_Building::GetGridRect() const {
  Vec2 place = GetGPos(), size = GetSize();
  return {place.x, place.y, size.x, size.y};
}

int TD_Building::money怪兽组每小时产量() const {
  int gold = 0;
  for (auto [id, pet] : MainData::role->mypets) {
    if (pet->mybId == mybId) gold += pet->小时产量();
  }
  return gold;
}

int TD_Building::GetBuildMoney() const {
  if (busy_) return 0;
  int64_t full = outputMoneyFull(), gained = 0, rate = money怪兽组每小时产量();
  if (rate >= 1) {
    // Influence raises the hourly rate by its percentage, so 100 gold at 20 percent becomes 120.
    // At -100 percent or less nothing is left, hence the test before the division below.
    rate += rate * influenceRatio / 100;
    // Rounded up, so that the last part of an hour can still fill the store: 1000 gold at 300 an
    // hour takes 4 hours. Time is counted no further than that.
    int64_t hoursToFill = rate > 0 ? (full + rate - 1) / rate : 0;
    int64_t elapsed =
        std::min<int64_t>(int64_t(MainData::ServerTimeInt()) - settlementDate, hoursToFill * kHour);
    // Whole hours and the rest are paid separately: an hour and a half at 120 gives 60 and 120,
    // together 180.
    gained = elapsed % kHour * rate / kHour + elapsed / kHour * rate;
  }
  // A clock behind settlementDate makes the gain negative, so the sum is kept at 0 or more before
  // the store's limit is applied.
  return int(std::min(std::max<int64_t>(gained + settlementMoney, 0), full));
}

}  // namespace game
