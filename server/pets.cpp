/*
 * Helps to win and raise pets: it notes species, checks levels and puts replies together. Pets
 * with a mybId of 0 have no building, so nothing is settled or sent for one.
 */
#include "server/pets.h"

#include <algorithm>

#include "core/text/split.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {

void NoteSpecies(BonDocument player, int pId) {
  String once = player.GetString("myPetsOnce", "");
  std::string id = game::Concat(pId);
  if (!game::HasPiece(once, ',', id))
    player.Set("myPetsOnce", once.IsEmpty() ? id : game::Concat(once, ",", id));
}

BonDocument WinPet(Call& call, int pId, int count) {
  bool hadOne = false;
  // This has to look before GainPet, after which the species would be found in any case.
  for (const BonElement& element : call.me["mypets"].AsBonDocument()) {
    hadOne = hadOne || element.value["pId"].AsInt() == pId;
  }
  // The two extra fields go into a copy, so that the player's own record stays without them.
  BonDocument won = CopyOf(GainPet(call, pId, count));
  won.Set("isNew", hadOne ? 1 : 0);
  won.Set("deltaNum", count);
  return won;
}

int PetExperience(const World& world, int level) {
  if (level >= world.Config().GetInt("petLevelMax")) return 0;
  return world.Row("petLevel", "pLevel", level).GetInt("upLevelExp");
}

void CheckPetLevel(Call& call, const BonDocument& pet, int level) {
  // A pet already above its owner may keep its level: at 25 with an owner of 20, 25 passes and 26
  // is refused.
  if (level > std::max(pet.GetInt("pLevel"), call.me.GetInt("level")))
    throw Refusal(1, "怪兽等级不能超过你的等级");
}

void SettleHome(Call& call, const BonDocument& pet) {
  if (pet.GetInt("mybId") != 0) Settle(call, BuildingOf(call, pet.GetInt("mybId")));
}

BonDocument Raised(Call& call, const BonDocument& pet) {
  BonDocument reply{{"mypets", BonArray{pet}}, {"user", Purse(call.me)}};
  if (pet.GetInt("mybId") != 0) reply.Set("mybuildings", BonArray{BuildingOf(call, pet.GetInt("mybId"))});
  return reply;
}

}  // namespace server
