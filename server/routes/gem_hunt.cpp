// The gem hunt: five seekers. One who was sent rests, but for the first; now and then he wakes the next.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/island.h"
#include "server/rewards.h"

namespace server {
namespace {

// Sends seekers out for gold and turns the trips into gold, crystals or gems, with progress kept
// in the player's myGemFind document. NPCStatus there holds one character per seeker, '1' for
// awake; GemIds lists the gems found and not yet dealt with; exp counts crystals. The findGem
// route runs Send once, or up to ten times on auto, and the other routes take gems out of GemIds
// to grant or dissolve them. Helpers take that document by value and rely on their writes reaching
// the player's data.
constexpr int kGemHunt = 3009;  // a building

using game::Concat;

constexpr int kSpace = 14, kMostAtOnce = 10, kCrystals = 30, kPurple = 3;
// These codes go into the reply's record and are in a different order from Seeker::finds, where
// crystals come before gems.
enum Found { kGold, kGem, kCrystal };

struct Seeker {
  int price;
  // Send reads the drawn index: 0 is gold, 1 crystals, and 2 to 5 a gem of quality index minus 1.
  std::vector<int> finds;  // weights of gold, crystals, and gems from green to orange
  int wakesNext;           // percent
};
// The position here is also the position in NPCStatus, so both need five entries. The last seeker
// has 0 percent, as there is no sixth character to light.
const std::vector<Seeker> kSeekers = {{8000, {25, 25, 46, 4, 0, 0}, 60},
                                      {10000, {20, 25, 35, 19, 1, 0}, 55},
                                      {20000, {20, 20, 18, 35, 7, 0}, 50},
                                      {40000, {15, 20, 5, 38, 21, 1}, 45},
                                      {60000, {15, 15, 0, 25, 40, 5}, 0}};

BonDocument Hunt(Call& call) {
  BonDocument hunt = call.me.EnsureBonDocument("myGemFind");
  if (!hunt.Contains("NPCStatus")) hunt.Set("NPCStatus", "10000");
  if (!hunt.Contains("GemIds")) hunt.Set("GemIds", "");
  return hunt;
}

std::vector<int> Gems(const BonDocument& hunt) {
  return game::SplitInts(hunt.GetString("GemIds").view(), ',');
}
void KeepGems(BonDocument hunt, const std::vector<int>& gems) {
  std::string text;
  for (int gem : gems) text += Concat(text.empty() ? "" : ",", gem);
  hunt.Set("GemIds", text);
}

BonDocument KindOf(const World& world, int gem) {
  for (const BonValue& row : world.Tables()["Gem"]["Item"].AsBonArray()) {
    if (row["GemId"].AsInt() == gem) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这种宝石");
}
int WorthOf(const World& world, int gem) {
  return world.Tables()["Gem"]["expUpLv"][KindOf(world, gem)["Quality"].AsString()]
      .AsBonArray()
      .At(0)
      .AsInt();
}

// A gem of that quality; 0 when the building is too low for it.
int DrawGem(Call& call, int quality, int buildingLevel) {
  std::vector<int> kinds;
  for (const BonValue& row : call.world.Tables()["Gem"]["Item"].AsBonArray()) {
    if (row["Quality"].AsInt() == quality && row["RequiredLevel"].AsInt() <= buildingLevel)
      kinds.push_back(row["GemId"].AsInt());
  }
  return kinds.empty() ? 0 : kinds[size_t(Between(0, int(kinds.size()) - 1))];
}

// Newcomers are lucky once, and then find what they can learn to dissolve.
int Lesson(Call& call, BonDocument hunt) {
  // The count goes up with every trip. Count 0 gives a gem of quality 3, counts 1 and 2 give
  // quality 1, and from 3 on the result is 0, which leaves the find to the weights.
  constexpr int kLessons = 3, kAnyLevel = 99;
  int times = hunt.GetInt("times");
  hunt.Set("times", times + 1);
  return times >= kLessons ? 0 : DrawGem(call, times == 0 ? kPurple : 1, kAnyLevel);
}

std::string Send(Call& call, BonDocument hunt, int place, bool dissolvesGreen) {
  const Seeker& seeker = kSeekers[size_t(place)];
  Pay(call, {.gold = seeker.price});
  std::string lit = hunt.GetString("NPCStatus").str();
  if (place > 0) lit[size_t(place)] = '0';
  // Seeker 0 stays lit, so from 10000 a trip at place 0 gives 11000 or 10000, and one at place 1
  // from 11000 gives 10100 or 10000.
  if (Chance(seeker.wakesNext)) lit[size_t(place) + 1] = '1';
  hunt.Set("NPCStatus", lit);

  // A lesson gem sets find to 2 merely to get past the gold branch; its quality was settled in
  // Lesson.
  int gem = Lesson(call, hunt), find = gem != 0 ? 2 : Draw(seeker.finds);
  if (find == 0) {
    int gold = seeker.price / 100 * Between(30, 120);
    Gain(call.me, "money", gold);
    return Concat(lit, ",", int(kGold), ",", gold, ",", place);
  }
  if (gem == 0 && find > 1) gem = DrawGem(call, find - 1, std::max(1, LevelOfBuilding(call, kGemHunt)));
  // Besides a drawn 1, this catches a quality for which the building's level allows no gem, so
  // such a draw turns into crystals.
  if (gem == 0) {
    hunt.Set("exp", hunt.GetInt("exp") + kCrystals);
    return Concat(lit, ",", int(kCrystal), ",0,", place);
  }
  std::vector<int> gems = Gems(hunt);
  if (dissolvesGreen && KindOf(call.world, gem).GetInt("Quality") == 1)
    hunt.Set("exp", hunt.GetInt("exp") + WorthOf(call.world, gem));
  else
    gems.push_back(gem);
  KeepGems(hunt, gems);
  return Concat(lit, ",", int(kGem), ",", gem, ",", place);
}

ROUTE_BY_NAME(gem_findGem, "gs", "villagecp/gem/findGem", [](Call& call) {
  constexpr int kAutoLevel = 70;
  BonDocument hunt = Hunt(call);
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  bool isAuto = call.p.GetInt("isAuto") == 1, dissolves = call.p.GetInt("isSolution") == 1;
  if (isAuto && !vip["autoGemFind"].AsBoolean() && call.me.GetInt("level") < kAutoLevel)
    throw Refusal(1, "还不能自动寻宝");
  int place = call.p.GetInt("NPC");
  BonArray results;
  while (results.Count() < (isAuto ? kMostAtOnce : 1)) {
    std::string lit = hunt.GetString("NPCStatus").str();
    // Picks the awake seeker furthest along, place 2 for 11100. Without a '1' the npos becomes 0
    // through max, and the check below then refuses.
    if (isAuto) place = std::max(0, int(lit.rfind('1')));
    if (place < 0 || place >= int(lit.size()) || lit[size_t(place)] != '1')
      throw Refusal(1, "寻宝人还在休息");
    bool hasRoom = Gems(hunt).size() < kSpace;
    bool canPay = call.me.GetLong("money") >= kSeekers[size_t(place)].price;
    // Once something was found, lack of room or gold ends an auto run quietly and keeps the
    // results. In the first round lack of room is refused below, and lack of gold is left to Pay.
    if (results.Count() > 0 && (!hasRoom || !canPay)) break;
    if (!hasRoom) throw Refusal(1, "找到的宝石放不下了");
    results.Add(Send(call, hunt, place, dissolves));
  }
  BonDocument state;
  for (const char* field : {"NPCStatus", "GemIds", "exp", "times"}) state.Set(field, hunt[field]);
  return BonDocument{{"record", results}, {"myGemFind", state}, {"user", Purse(call.me)}};
})

// Takes the gem at the index that was sent.
int TakeGem(Call& call, BonDocument hunt) {
  std::vector<int> gems = Gems(hunt);
  int index = call.p.GetInt("index");
  if (index < 0 || index >= int(gems.size())) throw Refusal(1, "找不到这颗宝石");
  int gem = gems[size_t(index)];
  // Later gems move up by one, so the client has to take its next index from the GemIds in the
  // reply.
  gems.erase(gems.begin() + index);
  KeepGems(hunt, gems);
  return gem;
}

BonDocument Dissolved(BonDocument hunt, int crystals) {
  hunt.Set("exp", hunt.GetInt("exp") + crystals);
  return BonDocument{{"myGemFind", BonDocument{{"GemIds", hunt["GemIds"]}, {"changeExp", crystals}}}};
}

ROUTE_BY_NAME(gem_packGem, "gs", "villagecp/gem/packGem", [](Call& call) {
  BonDocument hunt = Hunt(call), reply = Grant(call, Concat("gem:", TakeGem(call, hunt)));
  reply.Set("myGemFind", BonDocument{{"GemIds", hunt["GemIds"]}});
  return reply;
})

ROUTE_BY_NAME(gem_solutionFind, "gs", "villagecp/gem/solutionFind", [](Call& call) {
  BonDocument hunt = Hunt(call);
  int gem = TakeGem(call, hunt);
  return Dissolved(hunt, WorthOf(call.world, gem));
})

ROUTE_BY_NAME(gem_quickSolution, "gs", "villagecp/gem/quickSolution", [](Call& call) {
  BonDocument hunt = Hunt(call);
  int crystals = 0;
  for (int gem : Gems(hunt)) crystals += WorthOf(call.world, gem);
  KeepGems(hunt, {});
  return Dissolved(hunt, crystals);
})

}  // namespace

void PrepareGemHunt(Call& call) {
  Hunt(call);
}

}  // namespace server
