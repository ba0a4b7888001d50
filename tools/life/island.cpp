// What the island earns, and what is built on it.
#include "server/village/island.h"

#include <map>

#include "data/seeds/building_type.h"
#include "life/player.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"

namespace life {

using namespace game;  // the requests

enum Kind { kObstacle = 1, kNest, kHouse, kField };  // the first digit of a building's kind

int Player::Owned(int building) const {
  int count = 0;
  for (const BonDocument& each : Mine("mybuildings")) count += each.GetInt("bId") == building;
  return count;
}

void Player::Collect() {
  Do<UL_villagecp_user_manaFree>();
  Do<UL_villagecp_user_manaReceive>();
  // The ids are gathered first, because receiving a reward may change the list that is being
  // walked.
  std::vector<BonValue> rewards;
  for (const BonValue& reward : me_["myReward"].AsBonArray()) rewards.push_back(reward["id"]);
  for (const BonValue& id : rewards) Do<UL_villagecp_reward_receive>({{"id", id}});
  // All nests go into one request, not one for each.
  BonArray nests;
  for (const BonDocument& each : Mine("mybuildings")) {
    if (each.GetInt("bId") / 1000 == kNest) nests.Add(BonDocument{{"mybId", each["mybId"]}});
  }
  Do<UL_villagecp_building_collectmoney>({{"buildings", nests}});
  Do<UL_villagecp_trade_gettradeaward>();
  if (Owned(Building_贸易站) > 0) Do<UL_villagecp_trade_sendtrade>();
  Do<UL_villagecp_escort_finishEscort>();
  if (Owned(Building_镖局) > 0) Do<UL_villagecp_escort_escort>();
}

// Sows what is ripe some hours later.
void Player::Farm() {
  for (const BonDocument& field : Mine("mybuildings")) {
    if (field.GetInt("inputcId") > 0)
      Do<UL_villagecp_building_maturing>({{"mybIds", field["mybId"].AsString()}});
  }
  // Tries the crops from 8007 down to 8001 and stops at the first that the server accepts, so the
  // highest number wins.
  for (int crop = 8007; crop > 8000; --crop) {
    if (Do<UL_villagecp_building_fastPlant>({{"cId", crop}})) return;
  }
}

// Saves asking the server in vain.
bool Player::CanUpgrade(const BonDocument& building) const {
  // A building stands in one of three tables, and the first row found decides. One that is in none
  // cannot be upgraded.
  for (const char* table : {"buildings", "habitats", "farms"}) {
    BonDocument row = world_.Row(table, "bId", building.GetInt("bId"));
    if (row.IsNone()) continue;
    std::vector<int> step = server::StepNumbers(row, building.GetInt("bLevel"));
    // The size is checked first, because a short or empty list has no gold entry to read.
    return step.size() > server::kStepGold && step[server::kStepLevel] <= Level() &&
           step[server::kStepGold] <= me_.GetLong("money");
  }
  return false;
}

void Player::Build() {
  constexpr int kAtOnce = 4;  // obstacles
  // Both are indexed by kind. Houses may number 99, fields 4 and one more for every five levels,
  // so 6 at level 12; nests get their limit below. A kind with 0 is never built.
  int counts[10]{}, most[10]{0, 0, 0, 99, 4 + Level() / 5}, cleared = 0;
  for (const BonElement& limit : world_.Config()["BuildingLimitHabitat"].AsBonDocument()) {
    // The names are levels. Later entries overwrite earlier ones, so the last that is not above
    // the player's level counts.
    if (ParseInt(limit.name.view()).value_or(0) <= Level()) most[kNest] = limit.value.AsInt();
  }
  for (const BonDocument& each : Mine("mybuildings")) {
    int building = each.GetInt("bId"), kind = building / 1000;
    BonDocument it{{"id", each["mybId"]}};
    ++counts[std::max(0, kind)];
    // The order matters: a negative id is a removal to confirm, and a building must be confirmed
    // before an upgrade is tried.
    if (building < 0)
      Do<UL_manorcp_layout_dismantleconfirm>(it);
    else if (kind == kObstacle)
      cleared += cleared < kAtOnce && Do<UL_manorcp_layout_dismantle>(it);
    else if (each.GetInt("isConfirm") == 0)
      Do<UL_manorcp_layout_createconfirm>(it);
    else if (CanUpgrade(each) && Do<UL_manorcp_layout_upLv>(it) && kind == kHouse)
      Note(Concat(Name(building), " ", each.GetInt("bLevel") + 1));
  }
  for (const char* table : {"buildings", "habitats", "farms"}) {
    for (const BonValue& row : world_.Rows(table)) {
      int building = row["bId"].AsInt(), kind = building / 1000;
      // Fields may repeat up to their limit; of everything else one of each is enough.
      bool isWanted = row["isOnline"].AsBoolean() && (kind == kField || Owned(building) == 0);
      if (!isWanted || counts[kind] >= most[kind]) continue;
      if (!Do<UL_manorcp_layout_create>({{"id", building}, {"coordinate", "0,0"}})) continue;
      // The count was taken before this loop, so it has to be kept up by hand.
      ++counts[kind];
      Note(Name(building));
    }
  }
}

// Pets without a home go where their race lives.
void Player::MoveIn() {
  std::map<int, int> living;  // by nest
  for (const BonDocument& pet : Mine("mypets")) ++living[pet.GetInt("mybId")];
  for (const BonDocument& nest : Mine("mybuildings")) {
    BonDocument row = world_.Row("habitats", "bId", nest.GetInt("bId"));
    int home = nest.GetInt("mybId"), level = nest.GetInt("bLevel");
    if (row.IsNone() || level == 0) continue;
    // Level 1 has its room in the row itself; from then on it comes from the step before, so level
    // 3 reads step 2.
    int room =
        level == 1 ? row.GetInt("petMaxNum") : server::StepNumbers(row, level - 1).at(server::kStepPets);
    // Asks for the pets anew at each nest, so that one housed a moment ago shows its new home and
    // is not moved again.
    for (const BonDocument& pet : Mine("mypets")) {
      bool fits = pet.GetInt("mybId") == 0 && Species(pet).GetInt("pFamilyId") == row.GetInt("petRace");
      if (fits && living[home] < room)
        living[home] += Do<UL_manorcp_pet2_movetobuild>({{"mypId", pet["mypId"]}, {"mybId", home}});
    }
  }
}

}  // namespace life
