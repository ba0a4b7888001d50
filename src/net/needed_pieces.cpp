#include "net/needed_pieces.h"

#include <unordered_set>

#include "core/save/save_data.h"

namespace game {

// Battles, and what is paid for or won: their replies always bring something.
static const std::unordered_set<std::string_view> kBringing = {
    "UL_villagecp_artifacts2_buyRefineStone",
    "UL_villagecp_chat_buyHorn",
    "UL_villagecp_csfight_qiecuo",
    "UL_villagecp_dragon_fight",
    "UL_villagecp_dragon_refreshShop",
    "UL_villagecp_dungeon_star3Reward",
    "UL_villagecp_dungeon_updatedun",
    "UL_villagecp_escort_finishRob",
    "UL_villagecp_furnace_update",
    "UL_villagecp_gem_luckyDraw",
    "UL_villagecp_ladder_attack",
    "UL_villagecp_ladder_buyTimes",
    "UL_villagecp_ladder_revenge",
    "UL_villagecp_ladder_viewReport",
    "UL_villagecp_mcard_getReward",
    "UL_villagecp_mfight_reviewReport",
    "UL_villagecp_newfight_reviewReport",
    "UL_villagecp_nameCard_getFightInfo",
    "UL_villagecp_petExchange_buyPet",
    "UL_villagecp_petExchange_finishSell",
    "UL_villagecp_shopping_receive",
    "UL_villagecp_treasure2_sweep",
    "UL_villagecp_user_buyStuffKnapsack",
    "UL_villagecp_user_getLvReward",
    "UL_villagecp_user_goldTrade",
    "UL_villagecp_user_goodsTrade",
    "UL_villagecp_user_manaTrade",
    "UL_villagecp_user_monBall",
};

static bool BringsSomething(const BonDocument& reply) {
  for (const BonElement& element : reply) {
    if (!(element.name == "code" || element.name == "message" || element.name == "serverTime")) return true;
  }
  return false;
}

bool HasNeededPieces(const Base_Upload& request, const BonDocument& reply) {
  std::string_view name = request.GetType().Name();
  if (name == "UL_manor_pet_allPet") return SaveData::HoldsTables(reply);
  if (name == "UL_manor_index") return reply["user"].IsBonDocument() || reply["role"].IsBonDocument();
  return !kBringing.contains(name) || BringsSomething(reply);
}

}  // namespace game
