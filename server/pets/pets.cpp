/*
 * Keeps the player's pets: adds new ones, finds them by id and holds the rules for raising them. A
 * pet won goes through WinPet to GainPet, which asks TakerOf whether an owned pet takes it as a
 * copy, and otherwise creates one at level one. The pets live in "mypets" under their own ids,
 * apart from the ids of their species. Callers get the stored document and change it in place, so
 * earnings must be settled and the state for a refusal noted before they do.
 */
#include "server/pets/pets.h"

#include <algorithm>

#include "core/text/split.h"
#include "server/village/island.h"

namespace server {

using game::Concat;

// --- new ones ---

bool Owns(const BonDocument& player, int pId) {
  for (const BonElement& pet : player["mypets"].AsBonDocument()) {
    if (pet.value["pId"].AsInt() == pId) return true;
  }
  return false;
}

void NoteSpecies(BonDocument player, int pId) {
  String once = player.GetString("myPetsOnce", "");
  std::string id = Concat(pId);
  // The list is text separated by commas; the first id goes in without one, and an id already
  // there is not added again.
  if (!game::HasPiece(once, ',', id)) player.Set("myPetsOnce", once.IsEmpty() ? id : Concat(once, ",", id));
}

// The pet's six, at level one. Attacks are by magic for some classes.
BonDocument FirstTalents(const World& world, int pId) {
  constexpr int kMagicClasses = 5;  // this one and the next
  bool isMagic = world.Row("pet", "pId", pId).GetInt("ZhiYeId") >= kMagicClasses;
  BonDocument talents;
  for (const char* kind : {"HP", isMagic ? "FG" : "PG", "PF", "JG", "JF", "FF"})
    talents.Set(kind, BonDocument{{"Level", 1}, {"Color", 1}});
  return talents;
}

// Dragons find their first form by counting back: id 503 at age 3 gives 501. The others name it in
// "pBase".
int FirstForm(const BonDocument& species) {
  constexpr int kDragon = 8;  // the forms of one line have ids in a row
  if (species.GetInt("takeType") != kDragon) return species.GetInt("pBase");
  return species.GetInt("pId") - species.GetInt("age") + 1;
}

BonDocument TakerOf(const Call& call, int pId) {
  BonDocument species = call.world.Row("pet", "pId", pId);
  for (const BonElement& pet : call.me["mypets"].AsBonDocument()) {
    BonDocument owned = call.world.Row("pet", "pId", pet.value["pId"].AsInt());
    // A later form takes copies of an earlier one, but not the reverse: winning age 3 while owning
    // only age 1 makes a new pet.
    if (FirstForm(owned) == FirstForm(species) && owned.GetInt("age") >= species.GetInt("age"))
      return pet.value.AsBonDocument();
  }
  return nullptr;
}

BonDocument GainPet(Call& call, int pId, int count) {
  // Noted before looking for a taker, so the handbook also learns of a species whose copy goes
  // into a later form.
  NoteSpecies(call.me, pId);
  if (BonDocument pet = TakerOf(call, pId); !pet.IsNone()) {
    pet.Set("petNum", pet.GetInt("petNum") + count);
    return pet;
  }
  Need(!call.world.Row("pet", "pId", pId).IsNone(), "没有这种怪兽");
  int id = World::NextId(call.me, "pet");
  // The pet itself uses up one of the count: winning 3 at once gives a pet with 2 copies.
  BonDocument pet{
      {"mypId", id},    {"pId", pId},          {"pLevel", 1}, {"pLevelExp", 0},
      {"starLevel", 1}, {"petNum", count - 1}, {"mybId", 0},  {"petGift", FirstTalents(call.world, pId)}};
  call.me.EnsureBonDocument("mypets").Set(Concat(id), pet);
  return pet;
}

BonDocument WinPet(Call& call, int pId, int count) {
  // Must be asked before GainPet, after which there is always a taker.
  bool hadOne = !TakerOf(call, pId).IsNone();
  BonDocument won = CopyOf(GainPet(call, pId, count));
  won.Set("isNew", hadOne ? 1 : 0);
  won.Set("deltaNum", count);
  return won;
}

// --- raising ---

BonDocument PetOf(Call& call, int mypId) {
  BonDocument pet = call.me["mypets"][Concat(mypId)].AsBonDocument();
  if (pet.IsNone()) throw Refusal(1, "找不到这只怪兽");
  return pet;
}

int PetExperience(const World& world, int level) {
  // The 0 tells callers that there is no next level, so they must test for it before dividing or
  // looping by it.
  if (level >= world.Config().GetInt("petLevelMax")) return 0;
  return world.Row("petLevel", "pLevel", level).GetInt("upLevelExp");
}

void CheckPetLevel(Call& call, const BonDocument& pet, int level) {
  // A pet already above its owner may stay where it is: at 30 under an owner of 28, level 30
  // passes and 31 doesn't.
  Need(level <= std::max(pet.GetInt("pLevel"), call.me.GetInt("level")), "怪兽等级不能超过你的等级");
}

void TellEvenRefused(Call& call, const BonDocument& pet) {
  // A copy, so that what the caller changes later doesn't alter what the refusal says.
  call.evenRefused.Set("mypets", BonArray{CopyOf(pet)});
  BonDocument purse;
  for (const char* currency : {"money", "goodsNum", "YueLi", "FBMoney"})
    purse.Set(currency, call.me[currency]);
  call.evenRefused.Set("user", purse);
}

void SettleHome(Call& call, const BonDocument& pet) {
  // No building, nothing to settle: 0 means that the pet works nowhere.
  if (pet.GetInt("mybId") != 0) Settle(call, BuildingOf(call, pet.GetInt("mybId")));
}

}  // namespace server
