/*
 * Counts and finds buildings on an island and works out how many more may be built. Searches walk
 * a role's mybuildings through First or Count, while lookups by myBid go straight to the map.
 * Shown and Own pick the role whose buildings are examined. GetRule builds the limits, and
 * CheckBuildAdmission and the two counters of what may still be built compare them with what
 * stands.
 */
#include "data/player/building_manager.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/server_config.h"

namespace game {
namespace {

// A building without a seed row has type 0, so it is never counted under a real type.
int TypeOfRow(const TD_Building& build) {
  Ref<SD_Building> seed = build.GetSeed();
  return seed ? seed->bType : 0;
}

// Stops at the first match in the map's own order; the test gets a reference, so the map must hold
// no null buildings.
template <class Test>
Ref<TD_Building> First(const GD_Role& role, Test test) {
  for (auto [id, build] : role.mybuildings) {
    if (test(*build)) return build;
  }
  return nullptr;
}

template <class Test>
int Count(const GD_Role& role, Test test) {
  int count = 0;
  for (auto [id, build] : role.mybuildings) count += test(*build);
  return count;
}

int CountOfType(const GD_Role& role, int type) {
  return Count(role, [&](const TD_Building& build) { return TypeOfRow(build) == type; });
}

// While othersRole is set, questions about the shown island go to that role; otherwise they go to
// the player's own. MainData::role must exist by then.
const GD_Role& Shown() {
  return *(MainData::othersRole ? MainData::othersRole : MainData::role);
}

const GD_Role& Own() {
  return *MainData::role;
}

}  // namespace

// Fills a fresh object instead of returning the table row, because totalNum is changed below and
// the shared seed data must stay as loaded.
Ref<SD_InitBuildingLimit> BuildingManager::GetRule(int type) {
  auto rule = New<SD_InitBuildingLimit>();
  for (const Ref<SD_InitBuildingLimit>& row : MainData::sd_allseeds()->initBuildingLimit()) {
    if (row->type != type) continue;
    rule->type = type;
    rule->eachNum = row->eachNum;
    rule->totalNum = row->totalNum;
    break;
  }
  // The type is copied only from a matching row, so 0 means that none was found and the special
  // totals below are not applied.
  if (rule->type == 0) return rule;
  if (type == Building_Type_巢穴) {
    rule->totalNum = MainData::sd_allseeds2->巢穴修建上限();
  } else if (type == Building_Type_农田) {
    Ref<SD_BuildingLimit> growth = MainData::sd_allseeds2->BuildingLimitFarm;
    if (!growth || growth->levelStep < 1) {
      rule->totalNum = 0;
    } else {
      // Only whole steps count, and levels above levelMax add nothing. With levelStep 5,
      // addTotalNum 2 and level 23, the total grows by 2 * 4 = 8.
      rule->totalNum += growth->addTotalNum * (std::min(Own().level, growth->levelMax) / growth->levelStep);
    }
  }
  return rule;
}

int BuildingManager::CheckBuildAdmission(const SD_Building& seed) {
  Ref<SD_InitBuildingLimit> rule = GetRule(seed.bType);
  // A limit below 1 is not checked. The limit for the same bId comes first, so 1 is the answer
  // when both are reached.
  if (rule->eachNum >= 1 && GetGDBuildingBaseCount(seed.bId) >= rule->eachNum) return 1;
  return rule->totalNum >= 1 && CountOfType(Shown(), seed.bType) >= rule->totalNum ? 2 : 0;
}

int BuildingManager::Get可以修建巢穴数量() {
  // More may stand than the rule allows, and the answer is then 0 rather than negative.
  return std::max(0, GetRule(Building_Type_巢穴)->totalNum - CountOfType(Own(), Building_Type_巢穴));
}

int BuildingManager::Get可以修建建筑数量() {
  int left = GetRule(Building_Type_农田)->totalNum - CountOfType(Own(), Building_Type_农田);
  for (const Ref<SD_Building>& row : MainData::sd_allseeds()->buildings()) {
    // Once the player has a building, rows that are not isOnline are left out.
    bool isTaken = Own().mybuildings.Count() > 0 && !row->isOnline;
    isTaken |= bool(First(Own(), [&](const TD_Building& build) { return build.bId == row->bId; }));
    // Each remaining row adds one, however many of it the rule would allow.
    if (!isTaken && row->level <= Own().level) ++left;
  }
  return left;
}

bool BuildingManager::HasGDBuildingBase(int myBid) {
  return Shown().mybuildings.Has(myBid);
}

Ref<TD_Building> BuildingManager::GetGDBuildingBase(int myBid) {
  return Shown().mybuildings.Get(myBid);
}

Ref<TD_Building> BuildingManager::GetGDBuildingFirstByBid(int bid) {
  return First(Shown(), [&](const TD_Building& build) { return build.bId == bid; });
}

int BuildingManager::GetmybIdBuildingFirstByBid(int bid) {
  Ref<TD_Building> build = GetGDBuildingFirstByBid(bid);
  return build ? build->mybId : 0;
}

int BuildingManager::GetGDBuildingBaseCount(int bId) {
  return Count(Shown(), [&](const TD_Building& build) { return build.bId == bId; });
}

int BuildingManager::GetGDBuildingBaseCount(int type, int bId) {
  return Count(Shown(),
               [&](const TD_Building& build) { return build.bId == bId && TypeOfRow(build) == type; });
}

int BuildingManager::GetOwnCount(int type) {
  return CountOfType(Own(), type);
}

Ref<TD_Building> BuildingManager::GetOwnFirstByBid(int bid) {
  return First(Own(), [&](const TD_Building& build) { return build.bId == bid; });
}

Ref<TD_Building> BuildingManager::GetGDBuildingFirstByType(int type) {
  return First(Own(), [&](const TD_Building& build) { return TypeOfRow(build) == type; });
}

Ref<TD_Building> BuildingManager::GetGDBuildingByGPos(int gx, int gy) {
  Vec2 cell{float(gx), float(gy)};
  return First(Own(), [&](const TD_Building& build) { return build.GetGPos() == cell; });
}

void BuildingManager::TraversalBuildingBase(const GD_Role& role,
                                            const std::function<void(TD_Building&)>& action) {
  for (auto [id, build] : role.mybuildings) action(*build);
}

}  // namespace game
