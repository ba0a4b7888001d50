/*
 * Judges whether a reply of success holds what its request asked for; HttpClient::Take treats one
 * that fails here as unreadable, and the request is tried again. Two requests have a test of their
 * own. For the others a reply fails only when it holds nothing beyond code, message and serverTime
 * although the request must bring something, be it by its type or by the player's state in the
 * tower.
 */
#include "net/needed_pieces.h"

#include <unordered_set>

#include "core/main_data.h"
#include "core/save/save_data.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"

namespace game {

// Types are compared by address, so a class derived from a listed one isn't matched. List only
// requests whose success can't come empty: a bare {"code":0} is asked for three times and then
// ends as an error.
static bool AlwaysBrings(const Type& request) {
  static const std::unordered_set<const Type*> kBringing = {
      // the player
      &TypeOf<UL_user_base_syncLoginInsId>(),
      // battles
      &TypeOf<UL_villagecp_csfight_qiecuo>(),
      &TypeOf<UL_villagecp_dragon_fight>(),
      &TypeOf<UL_villagecp_dungeon_updatedun>(),
      &TypeOf<UL_villagecp_escort_finishRob>(),
      &TypeOf<UL_villagecp_ladder_attack>(),
      &TypeOf<UL_villagecp_ladder_revenge>(),
      &TypeOf<UL_villagecp_ladder_viewReport>(),
      &TypeOf<UL_villagecp_mfight_reviewReport>(),
      &TypeOf<UL_villagecp_newfight_reviewReport>(),
      // the academy's table, after each move
      &TypeOf<UL_villagecp_roleskill_HDL>(),
      &TypeOf<UL_villagecp_roleskill_HDLInit>(),
      &TypeOf<UL_villagecp_roleskill_buyTimes>(),
      &TypeOf<UL_villagecp_roleskill_change>(),
      &TypeOf<UL_villagecp_roleskill_draw>(),
      &TypeOf<UL_villagecp_roleskill_exchange>(),
      &TypeOf<UL_villagecp_roleskill_magic>(),
      &TypeOf<UL_villagecp_roleskill_out>(),
      &TypeOf<UL_villagecp_roleskill_preview>(),
      &TypeOf<UL_villagecp_roleskill_start>(),
      // what is paid for or won
      &TypeOf<UL_manorcp_pet2_evolution>(),
      &TypeOf<UL_manorcp_pet2_upstar>(),
      &TypeOf<UL_villagecp_artifacts2_buyRefineStone>(),
      &TypeOf<UL_villagecp_chat_buyHorn>(),
      &TypeOf<UL_villagecp_dragon_refreshShop>(),
      &TypeOf<UL_villagecp_dungeon_star3Reward>(),
      &TypeOf<UL_villagecp_gem_luckyDraw>(),
      &TypeOf<UL_villagecp_ladder_buyTimes>(),
      &TypeOf<UL_villagecp_mcard_getReward>(),
      &TypeOf<UL_villagecp_petExchange_buyPet>(),
      &TypeOf<UL_villagecp_petExchange_finishSell>(),
      &TypeOf<UL_villagecp_treasure2_sweep>(),
      &TypeOf<UL_villagecp_user_buyStuffKnapsack>(),
      &TypeOf<UL_villagecp_user_getLvReward>(),
      &TypeOf<UL_villagecp_user_goldTrade>(),
      &TypeOf<UL_villagecp_user_goodsTrade>(),
      &TypeOf<UL_villagecp_user_manaTrade>(),
      &TypeOf<UL_villagecp_user_monBall>(),
  };
  return kBringing.contains(&request);
}

// In the tower the same request chooses a door first, and that brings nothing.
static bool IsFightInTower(const Type& request) {
  if (&request != &TypeOf<UL_villagecp_furnace_update>()) return false;
  // The record is still as it was before this reply, since merging comes after this check: a door
  // chosen by this very reply doesn't count yet.
  const GD_Role* player = MainData::role.Get();
  return player && player->myFurnace && player->myFurnace->doorId != 0;
}

// An empty piece counts: {"code":0,"user":{}} brings something, {"code":0,"message":"ok"} doesn't.
static bool BringsSomething(const BonDocument& reply) {
  for (const BonElement& element : reply) {
    if (!(element.name == "code" || element.name == "message" || element.name == "serverTime")) return true;
  }
  return false;
}

bool HasNeededPieces(const Base_Upload& request, const BonDocument& reply) {
  const Type& type = request.GetType();
  if (&type == &TypeOf<UL_manor_pet_allPet>()) return SaveData::HoldsTables(reply);
  // Here serverTime alone will do, though BringsSomething passes over it.
  if (&type == &TypeOf<UL_manor_index>())
    return reply.Contains("serverTime") || reply["user"].IsBonDocument() || reply["role"].IsBonDocument();
  return BringsSomething(reply) || !(AlwaysBrings(type) || IsFightInTower(type));
}

}  // namespace game
