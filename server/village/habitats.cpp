// Who lives where, and what it earns.
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

ROUTE([](Call& call, const UL_villagecp_building_collectmoney&) {
  for (const BonValue& entry : call.p["buildings"].AsBonArray()) {
    BonDocument habitat = BuildingOf(call, entry["mybId"].AsInt());
    Settle(call, habitat);
    Gain(call.me, "money", habitat.GetInt("settlementMoney"));
    habitat.Set("settlementMoney", 0);
  }
})

// --- more room for gold, in a habitat of the highest level ---

// Habitats from before there were expansions have no price yet.
EVERY_DAY([](Call& call) {
  for (const BonElement& element : call.me["mybuildings"].AsBonDocument()) {
    BonDocument building = element.value.AsBonDocument();
    bool isHabitat = !call.world.Row("habitats", "bId", building.GetInt("bId")).IsNone();
    if (isHabitat && building.GetInt("exCost") == 0) building.Set("exCost", kFirstExpansion);
  }
})

ROUTE([](Call& call, const UL_villagecp_building_expand& asked) {
  BonDocument habitat = BuildingOf(call, asked.mybId), rule = call.world.Tables()["exStone"].AsBonDocument();
  int cost = habitat.GetInt("exCost");
  bool isFine = asked.useFB == 1;
  Need(call.me.GetInt("exStone") >= cost, "扩容石不够");
  if (isFine) Pay(call, {.diamonds = rule.GetInt("FBMoney")});
  Gain(call.me, "exStone", -cost);
  int times = isFine ? Between(2, 5) : Between(1, 3);
  Settle(call, habitat);
  habitat.Set("exOutputMoney", habitat.GetInt("exOutputMoney") + times * rule.GetInt("outputAdd"));
  habitat.Set("exTimes", habitat.GetInt("exTimes") + 1);
  habitat.Set("exCost", cost + 1);
  call.reply.Set("BJTimes", times);
})

// --- moving in and out ---

void Move(Call& call, BonDocument pet, int home) {
  TellEvenRefused(call, pet);
  for (int habitat : {pet.GetInt("mybId"), home}) {  // both earned until now with those who lived there
    BonDocument building = call.me["mybuildings"][Concat(habitat)].AsBonDocument();
    if (!building.IsNone()) Settle(call, building);
  }
  pet.Set("mybId", home);
  pet.Set("pStatusHabitat", home > 0 ? 1 : 0);
}

ROUTE([](Call& call, const UL_manorcp_pet2_movetobuild& asked) {
  Move(call, PetOf(call, asked.mypId), BuildingOf(call, asked.mybId).GetInt("mybId"));
})
ROUTE([](Call& call, const UL_manorcp_pet2_movefrombuild& asked) { Move(call, PetOf(call, asked.mypId), 0); })

}  // namespace
}  // namespace server
