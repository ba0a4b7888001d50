// Fragments become pets, and pets become universal fragments.
#include <algorithm>

#include "net/requests/village_n_to_y.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// Universal fragments stand in for what is missing.
ROUTE([](Call& call, const UL_villagecp_petfragment_exchange& asked) {
  // Reads both sides first: the exchange rule for this fragment, and what the player holds of it.
  BonDocument row = call.world.Row("petFragment", "psId", asked.psId);
  BonDocument all = call.me.EnsureBonDocument("myPetFragment"),
              held = all[Concat(asked.psId)].AsBonDocument();
  // With 30 needed and 22 owned, 8 are missing and universal ones cover them; with 35 owned, none
  // are missing and 5 stay.
  int own = held.GetInt("psNum"), needed = row.GetInt("exchangeNum"), missing = std::max(0, needed - own);
  Need(!row.IsNone() && own >= row.GetInt("minNum") && call.me.GetInt("uniFrag") >= missing, "碎片不够");
  int left = own - (needed - missing);
  // Set before the reply is built, because the reply carries this same document and must show the
  // 0.
  held.Set("psNum", left);
  if (left < 1) {  // the client must hear of the 0, too
    call.reply.Set("myPetFragment", BonArray{held});
    all.Remove(Concat(asked.psId));
  }
  Gain(call.me, "uniFrag", -missing);
  WinPet(call, row.GetInt("exchangepId"));
})

bool Wears(Call& call, const char* things, int mypId) {
  // Worn things point to their pet by "mypId", so this looks through them all.
  for (const BonElement& element : call.me[things].AsBonDocument()) {
    if (element.value["mypId"].AsInt() == mypId) return true;
  }
  return false;
}

ROUTE([](Call& call, const UL_villagecp_petfragment_decompose& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  // A pet in a formation, at work in a building or wearing something is still referred to
  // elsewhere, and must be freed first.
  bool isBusy = pet.GetInt("pStatusFormation") != 0 || pet.GetInt("mybId") != 0 ||
                Wears(call, "myGems", asked.mypId) || Wears(call, "myArtifacts", asked.mypId);
  Need(!isBusy, "这只怪兽还不能分解");
  constexpr int kWorth[] = {1, 3, 8, 20, 45};  // by rarity
  int rare = call.world.Row("pet", "pId", pet.GetInt("pId")).GetInt("rare");
  // "petNum" counts the copies beyond the pet itself, hence the 1: rarity 2 with 3 copies gives 8
  // * 4 = 32.
  Gain(call.me, "uniFrag", kWorth[std::clamp(rare, 0, 4)] * (1 + pet.GetInt("petNum")));
  call.me["mypets"].AsBonDocument().Remove(Concat(asked.mypId));
  ForgetTraining(call, asked.mypId);
})

}  // namespace
}  // namespace server
