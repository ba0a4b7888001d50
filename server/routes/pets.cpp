// Raising pets: meals, stars, new forms, contracts, training.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/manor.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/pets.h"

namespace server {
namespace {

using game::Concat;

// Changes one pet of the player per request: a handler finds it by mypId, checks the conditions,
// takes the price and only then writes the new values. Training takes two requests. Roll charges
// and puts an offer under "training" in the player's private part, and saving or abandoning goes
// through TakeOffer, which removes it. Only SaveOffer copies the offered values to the pet. The
// last route notes species, and only those the player holds.
BonDocument SpeciesOf(Call& call, const BonDocument& pet) {
  return call.world.Row("pet", "pId", pet.GetInt("pId"));
}

// --- meals ---

// The meals of one level are all as large as its first one.
BonDocument Feed(Call& call) {
  // Works on local copies of level and experience and writes them at the end, so a refusal on the
  // way leaves the pet as it was.
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  int level = pet.GetInt("pLevel"), experience = pet.GetInt("pLevelExp"), food = 0;
  auto needed = [&](int at) { return PetExperience(call.world, at); };
  for (int meals = call.p.GetInt("times"); meals > 0;) {
    // No experience needed means the top level. Meals left over at that point refuse the whole
    // request, not just the surplus.
    if (needed(level) <= 0) throw Refusal(1, "已经达到最高等级");
    BonDocument row = call.world.Row("petLevel", "pLevel", level);
    // At least 1, because the next line divides by it.
    int each = std::max(1, row.GetInt("feedExp"));
    // The meals that finish this level, rounded up, but no more than are left. With 100 needed, 30
    // there and 20 a meal, (70 + 19) / 20 gives 4. The lower bound of 1 makes sure that the loop
    // ends.
    int step = std::clamp((needed(level) - experience + each - 1) / each, 1, meals);
    meals -= step;
    food += step * row.GetInt("feedGoods");
    experience += step * each;
    // One step can pass several levels if the later ones need little. What is left over counts
    // towards the next: 110 against 100 leaves 10.
    for (int need; (need = needed(level)) > 0 && experience >= need; ++level) experience -= need;
  }
  CheckPetLevel(call, pet, level);
  Pay(call, {.food = food});
  // Called while the pet still has its old level, and likewise before the changes in WinStar and
  // Evolve. Keep that order.
  SettleHome(call, pet);
  pet.Set("pLevel", level);
  pet.Set("pLevelExp", experience);
  return Raised(call, pet);
}

// --- stars and forms ---

BonDocument WinStar(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  BonDocument prices = call.world.Row("petUpStar", "rare", SpeciesOf(call, pet).GetInt("rare"));
  // A pet without stars counts as having one. The columns are named after the present star, so
  // going from 2 to 3 reads "star2" and "YueLi2".
  int star = std::max(1, pet.GetInt("starLevel")), copies = prices.GetInt(Concat("star", star));
  // The top star is recognised by its missing or zero column.
  if (copies < 1) throw Refusal(1, "已经是最高星级");
  if (pet.GetInt("petNum") < copies) throw Refusal(1, "同类怪兽不够");
  Pay(call, {.crystals = prices.GetInt(Concat("YueLi", star))});
  SettleHome(call, pet);
  pet.Set("petNum", pet.GetInt("petNum") - copies);
  pet.Set("starLevel", star + 1);
  return Raised(call, pet);
}

BonDocument Evolve(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId")), species = SpeciesOf(call, pet), next;
  int age = species.GetInt("age");
  for (const BonValue& row : call.world.Tables()["pet"].AsBonArray()) {
    // The next form shares pBase and has the smallest age above the present one, wherever it
    // stands in the table. From age 1, with forms of 2 and 3, it is 2.
    bool follows = row["pBase"].AsInt() == species.GetInt("pBase") && row["age"].AsInt() > age;
    if (follows && (next.GetInt("age") == 0 || row["age"].AsInt() < next.GetInt("age")))
      next = row.AsBonDocument();
  }
  // The price row is that of the age the pet leaves, not the one it reaches.
  BonDocument step = call.world.Tables()["petEvolution"][Concat(age)].AsBonDocument();
  if (next.GetInt("pId") == 0 || step.IsNone() || species.GetInt("rare") != 4)
    throw Refusal(1, "它不能再进化了");
  if (pet.GetInt("starLevel") < step.GetInt("starLv")) throw Refusal(1, "星级还不够");
  // The table gives gold in units of ten thousand: 3 means 30000.
  Pay(call, {.gold = step.GetInt("Gold") * 10000, .crystals = step.GetInt("YueLi")});
  SettleHome(call, pet);
  // Only the species changes. The mypId, level and stars stay with the pet.
  pet.Set("pId", next["pId"]);
  NoteSpecies(call.me, next.GetInt("pId"));
  return Raised(call, pet);
}

// --- contracts ---

BonDocument RaiseContract(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  BonDocument mine = call.me.EnsureBonDocument("myContract").EnsureBonDocument(Concat(pet.GetInt("mypId")));
  BonArray rows = call.world.Tables()["Contract"].AsBonArray();
  int place = 0;
  for (int i = 0; i < rows.Count(); ++i) {
    // The order of the rows is the order of the contracts. A pet whose contract matches no row
    // stands at row 0, so its first raise leads to row 1.
    if (rows.At(i)["contractId"].AsInt() == mine.GetInt("contractId")) place = i;
  }
  if (place + 1 >= rows.Count()) throw Refusal(1, "已经是最高契约");
  BonDocument next = rows.At(place + 1).AsBonDocument();
  if (pet.GetInt("pLevel") < next.GetInt("level")) throw Refusal(1, "怪兽等级不够");
  if (call.me.GetInt("soul") < next.GetInt("soul")) throw Refusal(1, "灵识不够");
  // A negative gain is the payment. The check above keeps the soul from falling below zero.
  Gain(call.me, "soul", -next.GetInt("soul"));
  mine.Set("mypId", pet["mypId"]);
  mine.Set("contractId", next["contractId"]);
  return BonDocument{{"myContract", BonArray{mine}}, {"user", Purse(call.me)}};
}

// --- training ---

enum TrainingMode { kGold = 1, kSupreme = 5 };
// Names of fields in the pet. An offer holds the same names with a 2 behind them, such as "WuLi2",
// and SaveOffer depends on that.
constexpr const char* kTrained[] = {"WuLi", "JueJi", "FaShu"};

// Mode 1 costs gold that grows with the level, the others a fixed number of diamonds. The mode
// comes from the client and must be checked before it is used as an index.
void PayRoll(Call& call, int mode, int level) {
  constexpr int kDiamonds[] = {0, 0, 2, 10, 20, 100};
  if (mode < kGold || mode > kSupreme) throw Refusal(1, "没有这种培养");
  // Doubles with every ten levels up to 60 and then grows evenly: level 35 pays 200 << 3 = 1600,
  // level 75 pays 6000 * 7 - 23600 = 18400.
  int tens = level / 10, gold = level <= 60 ? 200 << tens : 6000 * tens - 23600;
  Pay(call, {.gold = mode == kGold ? gold : 0, .diamonds = kDiamonds[mode]});
}

// What the better modes offer is larger, and less often a loss.
BonDocument Roll(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  // The ceiling of each trained value: 140 at level 30.
  int mode = call.p.GetInt("type"), level = pet.GetInt("pLevel"), most = level * 4 + 20;
  PayRoll(call, mode, level);
  int least = std::max(1, call.world.Row("Train", "trainId", mode).GetInt("valueMin"));
  BonDocument offer{{"mypId", pet["mypId"]}};
  for (const char* value : kTrained) {
    int change = Between(least, least + 3);
    // The chance of a loss is 4 in 10 for mode 1 and falls by one for each better mode, so mode 5
    // never loses.
    if (Random::Below(10) < kSupreme - mode) change = -change;
    // The offer holds the finished values, not the differences, so saving is a plain copy.
    offer.Set(Concat(value, 2), std::clamp(pet.GetInt(value) + change, 0, most));
  }
  // One offer per pet: a new roll replaces the one that was not taken.
  Private(call.me).EnsureBonDocument("training").Set(Concat(pet.GetInt("mypId")), offer);
  return CopyOf(offer);  // the client pays when it takes the offer
}

BonDocument TakeOffer(Call& call) {
  BonDocument offers = Private(call.me).EnsureBonDocument("training");
  String id = Concat(call.p.GetInt("mypId"));
  BonDocument offer = offers[id].AsBonDocument();
  if (offer.IsNone()) throw Refusal(1, "没有培养结果");
  // Removed before it is used, so an offer can be saved or abandoned only once.
  offers.Remove(id);
  return offer;
}

BonDocument SaveOffer(Call& call) {
  // The pet is looked up first, so the offer stays if that throws.
  BonDocument pet = PetOf(call, call.p.GetInt("mypId")), offer = TakeOffer(call);
  for (const char* value : kTrained) pet.Set(value, offer[Concat(value, 2)]);
  return BonDocument{{"mypets", BonArray{pet}}, {"user", Purse(call.me)}};
}

ROUTE_BY_NAME(feed, "gs", "manorcp/pet2/feed", Feed)
ROUTE_BY_NAME(upstar, "gs", "manorcp/pet2/upstar", WinStar)
ROUTE_BY_NAME(evolution, "gs", "manorcp/pet2/evolution", Evolve)
ROUTE_BY_NAME(contract, "gs", "villagecp/contract/upLevel", RaiseContract)
ROUTE_BY_NAME(trainInfo, "gs", "villagecp/pettrain2/getInfo", [](Call& call) {
  return BonDocument{{"mypetsTrain", All(Private(call.me).EnsureBonDocument("training"))}};
})
ROUTE_BY_NAME(train, "gs", "villagecp/pettrain2/train", Roll)
ROUTE_BY_NAME(trainSave, "gs", "villagecp/pettrain2/save", SaveOffer)
ROUTE_BY_NAME(trainAbandon, "gs", "villagecp/pettrain2/abandon", [](Call& call) {
  TakeOffer(call);
  return BonDocument{{"user", Purse(call.me)}};
})

// Species that the player holds, but that were never noted.
ROUTE([](Call& call, const game::UL_manorcp_pet_addPetsOnce& asked) {
  std::vector<int> held;
  for (const BonElement& pet : call.me["mypets"].AsBonDocument()) held.push_back(pet.value["pId"].AsInt());
  for (int pId : game::SplitInts(asked.pids.view(), ',')) {
    // The list comes from the client, so a species counts only if one of the player's pets has it.
    if (std::ranges::find(held, pId) != held.end()) NoteSpecies(call.me, pId);
  }
  call.reply.Set("myPetsOnce", call.me["myPetsOnce"]);
})

}  // namespace
}  // namespace server
