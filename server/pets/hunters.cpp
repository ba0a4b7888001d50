// The hunters bring pets, or fragments of them.
#include <algorithm>

#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/pets/pets.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kHunters = 3, kFreeHuntsADay = 5;  // of the first one
// How long each hunter rests after a free hunt; paid hunts neither wait for it nor start it.
constexpr int kRest[] = {10 * kMinute, kDay, 3 * kDay};

// By hunter, then by rarity from white to orange.
const std::vector<int> kCatch[] = {{55, 33, 10, 2, 0}, {25, 40, 27, 7, 1}, {0, 25, 47, 23, 5}};
// By hunter, as an index into the rarities of kCatch: the first hunter promises at least the
// second rarity.
constexpr int kFirstRarity[] = {1, 2, 3};  // what the first paid hunt brings at least

// Starts the day's counts afresh. The second hunter gets no daily count here, and PayHunter raises
// only a count that exists.
EVERY_DAY([](Call& call) {
  BonDocument hunters = call.me.EnsureBonDocument("mygacha");
  hunters.Set("fbDayRTime", Now());
  hunters.Set("fbDayCount1", 0);
  hunters.Set("fbDayCount3", 0);
  hunters.Set("freeTimes1", kFreeHuntsADay);
  // Ends a rest that is still running, but leaves a time that has already passed as it is.
  hunters.Set("freeTime1", std::min(hunters.GetInt("freeTime1"), Now()));
})

// --- the price ---

void TakeFreeHunt(Call& call, BonDocument hunters, int hunter) {
  // Hunters count from 0 in the code and from 1 in the names of fields and tables.
  std::string time = Concat("freeTime", hunter + 1);
  Need(hunters.GetInt(time) <= Now(), "猎人还在休息");
  int next = Now() + kRest[hunter];
  if (hunter == 0) {
    // This count refuses nothing by itself. When it reaches 0, the time below is moved to midnight
    // or later, and that is what stops further free hunts.
    int left = std::max(0, hunters.GetInt("freeTimes1") - 1);
    hunters.Set("freeTimes1", left);
    // A last free hunt at 10:00 would allow the next at 10:10, so midnight wins; after one at
    // 23:55 the rest until 00:05 wins.
    if (left == 0) next = std::max(next, call.world.StartOfToday() + kDay);  // the new day may be late
  }
  hunters.Set(time, next);
}

// True for the first time.
bool PayHunter(Call& call, BonDocument hunters, int hunter) {
  BonValue cost = call.world.Tables()["PetHunter"]["Gacha"][Concat(hunter + 1)]["Cost"];
  int reputation = cost["reputation"].AsInt(), limit = call.world.Config().GetInt("FBLotteryTimes");
  std::string paid = Concat("fbCount", hunter + 1), today = Concat("fbDayCount", hunter + 1);
  // The limit is only for hunts that cost diamonds, and a limit of 0 means there is none.
  bool isLimited = limit > 0 && cost["Diamond"].AsInt() > 0;
  Need(!isLimited || hunters.GetInt(today) < limit, "今天的次数用完了");
  // Checked before Pay, so that no diamonds are taken for a hunt that reputation then forbids.
  Need(call.me.GetInt("reputation") >= reputation, "声望不足");
  Pay(call, {.diamonds = cost["Diamond"].AsInt()});
  Gain(call.me, "reputation", -reputation);
  // Never reset by the new day, so the first paid hunt of a hunter comes once, not daily.
  hunters.Set(paid, hunters.GetInt(paid) + 1);
  if (hunters.Contains(today)) hunters.Set(today, hunters.GetInt(today) + 1);
  return hunters.GetInt(paid) == 1;
}

// --- what they bring ---

// False when they found none of that rarity.
bool BringFragments(Call& call, int rare) {
  std::vector<BonValue> kinds;
  for (const BonValue& row : call.world.Rows("petFragment")) {
    if (call.world.Row("pet", "pId", row["exchangepId"].AsInt()).GetInt("rare") == rare) kinds.push_back(row);
  }
  while (!kinds.empty()) {  // in any order, or the first would come more often
    // Take removes the row it returns, so the loop ends even if no chance succeeds. With two
    // kinds, some fragment is found in 1 - 0.6 * 0.6 = 64% of cases.
    BonValue row = Random::Take(kinds);
    if (!Chance(40)) continue;
    int psId = row["psId"].AsInt(), count = Between(2, 5);
    BonDocument held = call.me.EnsureBonDocument("myPetFragment").EnsureBonDocument(Concat(psId));
    held.Set("psId", psId);
    held.Set("psNum", held.GetInt("psNum") + count);
    // "deltaNum" is only for the reply; setting it on the copy keeps it out of the player's data.
    BonDocument won = CopyOf(held);
    won.Set("deltaNum", count);
    call.reply.Set("newPetFragments", BonArray{won});
    return true;
  }
  return false;
}

void BringUniversalFragments(Call& call) {
  int count = Between(2, 6);
  Gain(call.me, "uniFrag", count);
  call.reply.Set("user", BonDocument{{"deltaNum", count}});
}

// Always a pet when a rarity was promised.
void Bring(Call& call, int hunter, int promised) {
  enum { kPet, kFragments, kUniversal };
  std::vector<int> chances = kCatch[hunter];
  // Strikes out the rarities below the promised one: for the third hunter and 3, {0, 25, 47, 23,
  // 5} becomes {0, 0, 0, 23, 5}.
  std::fill_n(chances.begin(), promised, 0);
  // The weights stand in the order of the enum: 60 for a pet, 30 for fragments, 10 for universal
  // ones.
  int rare = Draw(chances), kind = promised > 0 ? kPet : Draw({60, 30, 10});
  if (kind == kUniversal) return BringUniversalFragments(call);
  // If no fragments turn up, it goes on to the last line and brings a pet of the same rarity, so a
  // hunt never ends with nothing.
  if (kind == kFragments && BringFragments(call, rare)) return;
  call.reply.Set("newPets", BonArray{WinPet(call, DrawSpecies(call.world, rare))});
}

ROUTE([](Call& call, const UL_villagecp_gacha_getInfo&) { call.reply.Set("mygacha", call.me["mygacha"]); })

ROUTE([](Call& call, const UL_villagecp_gacha_getPet& asked) {
  int hunter = asked.type - 1;
  Need(hunter >= 0 && hunter < kHunters, "没有这个猎人");
  BonDocument hunters = call.me.EnsureBonDocument("mygacha");
  bool isFirst = false;
  if (asked.isFree == 1)
    TakeFreeHunt(call, hunters, hunter);
  else
    isFirst = PayHunter(call, hunters, hunter);
  // Paying comes first, so a refused price brings nothing. Free hunts carry no promise.
  Bring(call, hunter, isFirst ? kFirstRarity[hunter] : 0);
})

}  // namespace
}  // namespace server
