// Raising pets: meals, stars, new forms, contracts.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument SpeciesOf(Call& call, const BonDocument& pet) {
  return call.world.Row("pet", "pId", pet.GetInt("pId"));
}

// --- meals ---

// The meals of one level are all as large as its first one.
ROUTE([](Call& call, const UL_manorcp_pet2_feed& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  // Comes before the checks below, so that each of their refusals carries the unchanged pet and
  // purse.
  TellEvenRefused(call, pet);
  // Everything is reckoned on these copies; the pet itself changes only after the level is checked
  // and the food is paid.
  int level = pet.GetInt("pLevel"), experience = pet.GetInt("pLevelExp"), food = 0;
  // Reads the level by reference, so the answer moves on as the level rises.
  auto needed = [&] { return PetExperience(call.world, level); };
  for (int meals = asked.times; meals > 0;) {
    Need(needed() > 0, "已经达到最高等级");
    BonDocument row = call.world.Row("petLevel", "pLevel", level);
    int each = std::max(1, row.GetInt("feedExp"));
    // Takes at once the meals that reach the next level, rounded up: 100 needed, 30 there and 20
    // each make (70 + 19) / 20 = 4. The clamp stops at the meals left, and its 1 keeps the loop
    // moving.
    int step = std::clamp((needed() - experience + each - 1) / each, 1, meals);
    meals -= step;
    food += step * row.GetInt("feedGoods");
    experience += step * each;
    // One meal may pass several levels. The subtraction uses the old level's need, as the level
    // rises only afterwards. At the top the need is 0, which ends the loop and leaves the rest of
    // the experience.
    for (; needed() > 0 && experience >= needed(); ++level) experience -= needed();
  }
  // Tests only the level reached in the end: if that is too high, the whole request is refused,
  // not just the last meals.
  CheckPetLevel(call, pet, level);
  Pay(call, {.food = food});
  SettleHome(call, pet);
  pet.Set("pLevel", level);
  pet.Set("pLevelExp", experience);
})

// --- stars and forms ---

ROUTE([](Call& call, const UL_manorcp_pet2_upstar& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  BonDocument prices = call.world.Row("petUpStar", "rare", SpeciesOf(call, pet).GetInt("rare"));
  // A pet without stars counts as having one. The prices are listed under the star it has now, and
  // no copies listed means there is no next star.
  int star = std::max(1, pet.GetInt("starLevel")), copies = prices.GetInt(Concat("star", star));
  Need(copies > 0, "已经是最高星级");
  Need(pet.GetInt("petNum") >= copies, "同类怪兽不够");
  Pay(call, {.crystals = prices.GetInt(Concat("YueLi", star))});
  SettleHome(call, pet);
  // Only the copies are spent; the pet itself isn't counted among them.
  pet.Set("petNum", pet.GetInt("petNum") - copies);
  pet.Set("starLevel", star + 1);
})

// The next one of its line.
BonDocument NextForm(Call& call, const BonDocument& species) {
  BonDocument next;
  for (const BonValue& row : call.world.Tables()["pet"].AsBonArray()) {
    bool follows =
        row["pBase"].AsInt() == species.GetInt("pBase") && row["age"].AsInt() > species.GetInt("age");
    // Keeps the youngest of the older forms, wherever it stands in the table: from age 2, with 3
    // and 4 to choose from, it is 3. Age 0 means that none was found yet.
    if (follows && (next.GetInt("age") == 0 || row["age"].AsInt() < next.GetInt("age")))
      next = row.AsBonDocument();
  }
  return next;
}

ROUTE([](Call& call, const UL_manorcp_pet2_evolution& asked) {
  BonDocument pet = PetOf(call, asked.mypId), species = SpeciesOf(call, pet), next = NextForm(call, species);
  // The conditions are listed under the age that the pet has now, not the one it gets.
  BonDocument step = call.world.Tables()["petEvolution"][species["age"].AsString()].AsBonDocument();
  Need(next.GetInt("pId") != 0 && !step.IsNone() && species.GetInt("rare") == 4, "它不能再进化了");
  Need(pet.GetInt("starLevel") >= step.GetInt("starLv"), "星级还不够");
  // The table counts gold in ten thousands: 3 there costs 30000.
  Pay(call, {.gold = step.GetInt("Gold") * 10000, .crystals = step.GetInt("YueLi")});
  SettleHome(call, pet);
  // The pet becomes another species under the same id, so its level, stars, talents and copies
  // stay.
  pet.Set("pId", next["pId"]);
  NoteSpecies(call.me, next.GetInt("pId"));
})

// --- contracts ---

ROUTE([](Call& call, const UL_villagecp_contract_upLevel& asked) {
  BonDocument pet = PetOf(call, asked.mypId);
  BonDocument mine = call.me.EnsureBonDocument("myContract").EnsureBonDocument(Concat(asked.mypId));
  BonArray rows = call.world.Tables()["Contract"].AsBonArray();
  // A pet without a contract matches no row and stays at the first, so its first raise leads to
  // the second row.
  int place = 0;
  for (int i = 0; i < rows.Count(); ++i) {
    if (rows.At(i)["contractId"].AsInt() == mine.GetInt("contractId")) place = i;
  }
  // Set ahead of the checks, so that a refusal tells the client the real soul and the contract as
  // it stood.
  call.evenRefused.Set("user", BonDocument{{"soul", call.me["soul"]}});
  BonDocument now{{"uId", call.uId()}, {"mypId", asked.mypId}, {"contractId", rows.At(place)["contractId"]}};
  call.evenRefused.Set("myContract", BonArray{now});
  Need(place + 1 < rows.Count(), "已经是最高契约");
  BonDocument next = rows.At(place + 1).AsBonDocument();
  // Both conditions belong to the contract that comes next, not to the present one.
  Need(pet.GetInt("pLevel") >= next.GetInt("level"), "怪兽等级不够");
  Need(call.me.GetInt("soul") >= next.GetInt("soul"), "灵识不够");
  Gain(call.me, "soul", -next.GetInt("soul"));
  mine.Set("mypId", asked.mypId);
  mine.Set("contractId", next["contractId"]);
})

// --- the handbook ---

// Species that the player holds, but that were never noted.
ROUTE([](Call& call, const UL_manorcp_pet_addPetsOnce& asked) {
  std::vector<int> held;
  for (const BonElement& pet : call.me["mypets"].AsBonDocument()) held.push_back(pet.value["pId"].AsInt());
  for (int pId : SplitInts(asked.pids.view(), ',')) {
    // The client's list is only a proposal: an id counts if a pet of that species is held now.
    // NoteSpecies ignores those already noted.
    if (std::ranges::find(held, pId) != held.end()) NoteSpecies(call.me, pId);
  }
  call.reply.Set("myPetsOnce", call.me["myPetsOnce"]);
})

}  // namespace
}  // namespace server
