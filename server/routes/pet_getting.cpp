// Ways to get pets: the hunters, and fragments.
#include <algorithm>
#include <cmath>

#include "server/draws.h"
#include "server/island.h"
#include "server/pets.h"

namespace server {
namespace {

using game::Concat;

// --- hunters ---

constexpr int kFreeHuntsADay = 5;  // of the first hunter
// How long each hunter rests after a free hunt.
constexpr int kRest[] = {10 * kMinute, kDay, 3 * kDay};

// By hunter, then by rarity from white to orange.
const std::vector<int> kCatch[] = {{55, 33, 10, 2, 0}, {25, 40, 27, 7, 1}, {0, 25, 47, 23, 5}};
constexpr int kFirstRarity[] = {1, 2, 3};  // what the first paid hunt brings at least

// The zone's hours are added before the division, so that days change at local midnight: with a
// timeZone of 8 a new day begins at 16:00 UTC.
int DayOf(const World& world, int time) {
  return (time + world.Config().GetInt("timeZone") * 3600) / kDay;
}

// The day's counts are renewed on the first call of a new day, not by a timer. Whoever reads or
// changes them must get the record from here.
BonDocument Hunters(Call& call) {
  BonDocument hunters = call.me.EnsureBonDocument("mygacha");
  if (DayOf(call.world, hunters.GetInt("fbDayRTime")) == DayOf(call.world, Now())) return hunters;
  hunters.Set("fbDayRTime", Now());
  hunters.Set("fbDayCount1", 0);
  hunters.Set("fbDayCount3", 0);
  hunters.Set("freeTimes1", kFreeHuntsADay);
  // The last free hunt of a day sets a wait until midnight. The minimum ends any wait that still
  // reaches beyond now, so the first hunter is free at once on a new day.
  hunters.Set("freeTime1", std::min(hunters.GetInt("freeTime1"), Now()));
  return hunters;
}

void TakeFreeHunt(Call& call, BonDocument hunters, int hunter) {
  // Hunters count from 0 in the code but from 1 in the names of the fields and in the table.
  std::string time = Concat("freeTime", hunter + 1);
  if (hunters.GetInt(time) > Now()) throw Refusal(1, "猎人还在休息");
  int next = Now() + kRest[hunter];
  if (hunter == 0) {
    int left = std::max(0, hunters.GetInt("freeTimes1") - 1);
    hunters.Set("freeTimes1", left);
    // The reverse of DayOf: the start of the next local day, turned back into a time without the
    // zone's hours.
    int midnight = (DayOf(call.world, Now()) + 1) * kDay - call.world.Config().GetInt("timeZone") * 3600;
    // After the fifth free hunt the first hunter rests until midnight instead of ten minutes.
    if (left == 0) next = midnight;
  }
  hunters.Set(time, next);
}

// True for the first time.
bool PayHunter(Call& call, BonDocument hunters, int hunter) {
  BonDocument table = call.world.Tables()["PetHunter"]["Gacha"].AsBonDocument();
  BonValue cost = table[Concat(hunter + 1)]["Cost"];
  int reputation = cost["reputation"].AsInt(), limit = call.world.Config().GetInt("FBLotteryTimes");
  std::string paid = Concat("fbCount", hunter + 1), today = Concat("fbDayCount", hunter + 1);
  // The daily limit holds only when it is set above 0 and the hunter costs diamonds.
  bool isLimited = limit > 0 && cost["Diamond"].AsInt() > 0;
  if (isLimited && hunters.GetInt(today) >= limit) throw Refusal(1, "今天的次数用完了");
  // Checked before Pay, so that too little reputation doesn't cost diamonds.
  if (call.me.GetInt("reputation") < reputation) throw Refusal(1, "声望不足");
  Pay(call, {.diamonds = cost["Diamond"].AsInt()});
  Gain(call.me, "reputation", -reputation);
  hunters.Set(paid, hunters.GetInt(paid) + 1);
  // Hunters sets up a daily count for the first and the third hunter; where the field doesn't
  // exist, none is started here.
  if (hunters.Contains(today)) hunters.Set(today, hunters.GetInt(today) + 1);
  // Read after the count was raised, so 1 means that this was the first paid hunt.
  return hunters.GetInt(paid) == 1;
}

BonDocument FragmentsOf(Call& call, int rare) {
  for (const BonValue& row : call.world.Tables()["petFragment"].AsBonArray()) {
    BonDocument species = call.world.Row("pet", "pId", row["exchangepId"].AsInt());
    // Rows are tried in the table's order, and chance may pass over a fitting one. Earlier rows
    // are therefore likelier, and it can happen that none is taken; Bring then gives a pet.
    if (species.GetInt("rare") != rare || !Chance(40)) continue;
    int psId = row["psId"].AsInt(), count = Between(2, 5);
    BonDocument held = call.me.EnsureBonDocument("myPetFragment").EnsureBonDocument(Concat(psId));
    held.Set("psId", psId);
    held.Set("psNum", held.GetInt("psNum") + count);
    // "deltaNum" is only for the reply. The copy keeps it out of the player's stored fragments.
    BonDocument won = CopyOf(held);
    won.Set("deltaNum", count);
    return won;
  }
  return nullptr;
}

// A pet, fragments of one, or universal fragments; always a pet when a rarity was promised.
void Bring(Call& call, int hunter, int promised, BonDocument reply) {
  std::vector<int> chances = kCatch[hunter];
  // Rarities below the promise lose their weight. For the second hunter, promised 2, {25, 40, 27,
  // 7, 1} becomes {0, 0, 27, 7, 1}. This works on a copy, so kCatch stays whole.
  for (int rare = 0; rare < promised; ++rare) chances[size_t(rare)] = 0;
  int rare = Draw(chances), kind = promised > 0 ? 0 : Draw({60, 30, 10});
  if (kind == 2) {
    int count = Between(2, 6);
    Gain(call.me, "uniFrag", count);
    // The purse in the reply was made before this gain, so the new amount is put in by hand.
    reply["user"].AsBonDocument().Set("uniFrag", call.me["uniFrag"]);
    reply["user"].AsBonDocument().Set("deltaNum", count);
    return;
  }
  BonDocument fragments = kind == 1 ? FragmentsOf(call, rare) : nullptr;
  if (!fragments.IsNone()) return reply.Set("newPetFragments", BonArray{fragments});
  reply.Set("newPets", BonArray{WinPet(call, DrawSpecies(call.world, rare))});
  reply.Set("myPetsOnce", call.me["myPetsOnce"]);
}

BonDocument Hunt(Call& call) {
  int hunter = call.p.GetInt("type") - 1;
  if (hunter < 0 || hunter > 2) throw Refusal(1, "没有这个猎人");
  // Comes before both ways of hunting, so that they don't count on with yesterday's numbers.
  BonDocument hunters = Hunters(call);
  bool isFirst = false;
  if (call.p.GetInt("isFree") == 1)
    TakeFreeHunt(call, hunters, hunter);
  else
    isFirst = PayHunter(call, hunters, hunter);
  // Built after the payment and before the prize, which Bring adds to this same document.
  BonDocument reply{{"mygacha", hunters}, {"user", Purse(call.me)}};
  Bring(call, hunter, isFirst ? kFirstRarity[hunter] : 0, reply);
  return reply;
}

// --- fragments ---

BonDocument Exchange(Call& call) {
  BonDocument row = call.world.Row("petFragment", "psId", call.p.GetInt("psId"));
  BonDocument held = call.me["myPetFragment"][call.p["psId"].AsString()].AsBonDocument();
  int own = held.GetInt("psNum"), needed = row.GetInt("exchangeNum");
  // Universal fragments fill the gap. With 50 needed and 42 held, 8 are missing and none of the
  // own are left; with 60 held none are missing and 10 are left. The own ones must still reach
  // minNum.
  int missing = std::max(0, needed - own);
  bool isEnough = !row.IsNone() && own >= row.GetInt("minNum") && call.me.GetInt("uniFrag") >= missing;
  if (!isEnough) throw Refusal(1, "碎片不够");
  held.Set("psNum", own - (needed - missing));
  Gain(call.me, "uniFrag", -missing);
  BonDocument pet = WinPet(call, row.GetInt("exchangepId"));
  BonDocument reply{{"mypets", BonArray{pet}},
                    {"myPetFragment", BonArray{CopyOf(held)}},
                    {"myPetsOnce", call.me["myPetsOnce"]},
                    {"user", Purse(call.me)}};
  // Removed only after the reply has its copy, so the client still hears that the count is 0.
  if (held.GetInt("psNum") < 1) call.me["myPetFragment"].AsBonDocument().Remove(call.p["psId"].AsString());
  return reply;
}

bool Wears(Call& call, const char* things, int mypId) {
  for (const BonElement& element : call.me[things].AsBonDocument()) {
    if (element.value["mypId"].AsInt() == mypId) return true;
  }
  return false;
}

BonDocument Decompose(Call& call) {
  BonDocument pet = PetOf(call, call.p.GetInt("mypId"));
  int mypId = pet.GetInt("mypId");
  bool isBusy = pet.GetInt("pStatusFormation") != 0 || pet.GetInt("mybId") != 0;
  // A pet that still wears something can't go, or its gems and artifacts would name a pet that no
  // longer exists.
  if (isBusy || Wears(call, "myGems", mypId) || Wears(call, "myArtifacts", mypId))
    throw Refusal(1, "这只怪兽还不能分解");
  int rare = call.world.Row("pet", "pId", pet.GetInt("pId")).GetInt("rare");
  constexpr int kWorth[] = {1, 3, 8, 20, 45};
  // A pet of rarity 2 with a petNum of 3 gives 8 * (1 + 3) = 32 universal fragments. The clamp
  // keeps a rarity outside 0 to 4 from reading beyond the table.
  Gain(call.me, "uniFrag", kWorth[std::clamp(rare, 0, 4)] * (1 + pet.GetInt("petNum")));
  call.me["mypets"].AsBonDocument().Remove(Concat(mypId));
  return BonDocument{{"user", Purse(call.me)}};
}

ROUTE_BY_NAME(gacha_getInfo, "gs", "villagecp/gacha/getInfo", [](Call& call) {
  // Asking for the state is enough to renew the day's counts, as it goes through Hunters too.
  return BonDocument{{"mygacha", Hunters(call)}, {"user", Purse(call.me)}};
})
ROUTE_BY_NAME(gacha_getPet, "gs", "villagecp/gacha/getPet", Hunt)
ROUTE_BY_NAME(petfragment_exchange, "gs", "villagecp/petfragment/exchange", Exchange)
ROUTE_BY_NAME(petfragment_decompose, "gs", "villagecp/petfragment/decompose", Decompose)

}  // namespace
}  // namespace server
