// The gem hunt: five seekers. All but the first rest after being sent; now and then one wakes the next.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/gem_hunt.h"
#include "data/seeds/building_type.h"
#include "data/seeds/vip.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kMostAtOnce = 10, kPurple = 3;
// These numbers go to the client as the second part of a record, so their order must stay. They
// are not the positions in `finds`.
enum Found { kGold, kGem, kCrystal };

struct Seeker {
  // The position drawn decides the find: 0 is gold, 1 crystals, and from 2 on a gem whose quality
  // is the position less one, so 5 is quality 4.
  std::vector<int> finds;  // weights of gold, crystals, and gems from green to orange
  int wakesNext;           // percent
};
// A seeker's position here is also its position in NPCStatus and in kPrices. Each row's weights
// add up to 100. The last seeker must wake nobody, because Send would write behind the end of
// NPCStatus.
const std::vector<Seeker> kSeekers = {{{25, 25, 46, 4, 0, 0}, 60},
                                      {{20, 25, 35, 19, 1, 0}, 55},
                                      {{20, 20, 18, 35, 7, 0}, 50},
                                      {{15, 20, 5, 38, 21, 1}, 45},
                                      {{15, 15, 0, 25, 40, 5}, 0}};

// NPCStatus has one digit for each seeker, '1' for awake, and begins with only the first awake.
// Both fields are filled in only when absent, so woken seekers and gems not yet taken last into
// the next day.
EVERY_DAY([](Call& call) {
  BonDocument hunt = call.me.EnsureBonDocument("myGemFind");
  if (!hunt.Contains("NPCStatus")) hunt.Set("NPCStatus", "10000");
  if (!hunt.Contains("GemIds")) hunt.Set("GemIds", "");
})

BonDocument Hunt(Call& call) {
  return call.me["myGemFind"].AsBonDocument();
}

std::vector<int> Gems(const BonDocument& hunt) {
  return SplitInts(hunt.GetString("GemIds").view(), ',');
}
// The document is passed by value but refers to the player's own record, so what is set here is
// kept.
void KeepGems(BonDocument hunt, const std::vector<int>& gems) {
  std::string text;
  for (int gem : gems) text += Concat(text.empty() ? "" : ",", gem);
  hunt.Set("GemIds", text);
}

BonDocument KindOf(const World& world, int gem) {
  BonDocument row = world.Row("Gem.Item", "GemId", gem);
  Need(!row.IsNone(), "没有这种宝石");
  return row;
}
// The worth hangs on the quality alone: it is the first number that expUpLv lists for it.
int WorthOf(const World& world, int gem) {
  return world.Tables()["Gem"]["expUpLv"][KindOf(world, gem)["Quality"].AsString()]
      .AsBonArray()
      .At(0)
      .AsInt();
}

// A gem of that quality, or of the next lower one while the building is too low for it.
int DrawGem(Call& call, int quality, int buildingLevel) {
  std::vector<int> kinds;
  // With only kinds of quality 1 open to the building, a draw for 3 tries 3, then 2, then 1.
  for (; kinds.empty() && quality > 0; --quality) {
    for (const BonValue& row : call.world.Tables()["Gem"]["Item"].AsBonArray()) {
      if (row["Quality"].AsInt() == quality && row["RequiredLevel"].AsInt() <= buildingLevel)
        kinds.push_back(row["GemId"].AsInt());
    }
  }
  // 0 stands for no gem at all, and Send then gives crystals instead.
  return kinds.empty() ? 0 : kinds[size_t(Between(0, int(kinds.size()) - 1))];
}

// Newcomers are lucky once, and then find what they can learn to dissolve.
int Lesson(Call& call, BonDocument hunt) {
  constexpr int kLessons = 3, kAnyLevel = 99;
  // The first hunt finds a purple gem, the second and third a green one, whatever the building's
  // level. From the fourth on the result is 0 and the weights decide.
  int times = hunt.GetInt("times");
  hunt.Set("times", times + 1);
  return times >= kLessons ? 0 : DrawGem(call, times == 0 ? kPurple : 1, kAnyLevel);
}

// Sends one seeker and returns the client's record, "status,kind,value,place". The status in it is
// the one after this hunt, so the client sees at once who rests and who woke.
std::string Send(Call& call, BonDocument hunt, int place, bool dissolvesGreen) {
  const Seeker& seeker = kSeekers[size_t(place)];
  int price = GemHuntRules::kPrices[place];
  Pay(call, {.gold = price});
  std::string lit = hunt.GetString("NPCStatus").str();
  if (place > 0) lit[size_t(place)] = '0';
  if (Chance(seeker.wakesNext)) lit[size_t(place) + 1] = '1';
  hunt.Set("NPCStatus", lit);

  // Lesson has to run on every hunt, because it also counts them. When it gives a gem, the 2
  // merely steers past the branches for gold and crystals.
  int gem = Lesson(call, hunt), find = gem != 0 ? 2 : Draw(seeker.finds);
  if (find == 0) {
    // A price of 1000 brings 300 to 1200. The division comes first and drops what is below a full
    // hundred.
    int gold = price / 100 * Between(30, 120);
    Gain(call.me, "money", gold);
    return Concat(lit, ",", int(kGold), ",", gold, ",", place);
  }
  if (gem == 0 && find > 1)
    gem = DrawGem(call, find - 1, std::max(1, LevelOfBuilding(call, Building_宝石奇遇)));
  // Reached by a draw of crystals and also by a gem draw that found no kind for the building's
  // level.
  if (gem == 0) {
    hunt.Set("exp", hunt.GetInt("exp") + GemHuntRules::kCrystals);
    return Concat(lit, ",", int(kCrystal), ",0,", place);
  }
  std::vector<int> gems = Gems(hunt);
  // A green gem dissolved on the spot is still named in the record, though it never enters the
  // list.
  if (dissolvesGreen && KindOf(call.world, gem).GetInt("Quality") == 1)
    hunt.Set("exp", hunt.GetInt("exp") + WorthOf(call.world, gem));
  else
    gems.push_back(gem);
  KeepGems(hunt, gems);
  return Concat(lit, ",", int(kGem), ",", gem, ",", place);
}

// One after the other, as far as room and gold allow.
BonArray SendAll(Call& call, BonDocument hunt, int first, bool isAuto, bool dissolvesGreen) {
  BonArray results;
  while (results.Count() < (isAuto ? kMostAtOnce : 1)) {
    // Read anew each round, since Send has just changed who is awake.
    std::string lit = hunt.GetString("NPCStatus").str();
    // The automatic hunt sends the furthest seeker awake: "10100" gives 2. If none is, rfind's
    // npos becomes -1 and the first is tried.
    int place = isAuto ? std::max(0, int(lit.rfind('1'))) : first;
    Need(place >= 0 && place < int(lit.size()) && lit[size_t(place)] == '1', "寻宝人还在休息");
    bool hasRoom = Gems(hunt).size() < GemHuntRules::kSpace;
    bool canPay = call.me.GetLong("money") >= GemHuntRules::kPrices[place];
    // Once something was found, a lack of room or gold ends the series quietly, so that the
    // earlier results still reach the client. Only the first hunt may be refused.
    if (results.Count() > 0 && (!hasRoom || !canPay)) break;
    Need(hasRoom, "找到的宝石放不下了");
    results.Add(Send(call, hunt, place, dissolvesGreen));
  }
  return results;
}

ROUTE([](Call& call, const UL_villagecp_gem_findGem& asked) {
  bool isAuto = asked.isAuto == 1, mayBe = VipRow(call)["autoGemFind"].AsBoolean();
  Need(!isAuto || mayBe || call.me.GetInt("level") >= SD_VipPrivilege::允许一键寻宝_玩家级别,
       "还不能自动寻宝");
  call.reply.Set("record", SendAll(call, Hunt(call), asked.NPC, isAuto, asked.isSolution == 1));
})

int TakeGem(Call& call, int index) {
  std::vector<int> gems = Gems(Hunt(call));
  Need(index >= 0 && index < int(gems.size()), "找不到这颗宝石");
  int gem = gems[size_t(index)];
  gems.erase(gems.begin() + index);
  KeepGems(Hunt(call), gems);
  return gem;
}

ROUTE([](Call& call, const UL_villagecp_gem_packGem& asked) {
  Grant(call, Concat("gem:", TakeGem(call, asked.index)));
})

void Dissolve(Call& call, int crystals) {
  Gain(Hunt(call), "exp", crystals);
  // The reply carries the list as it is now, so callers take the gems out before they come here.
  call.reply.Set("myGemFind", BonDocument{{"GemIds", Hunt(call)["GemIds"]}, {"changeExp", crystals}});
}

ROUTE([](Call& call, const UL_villagecp_gem_solutionFind& asked) {
  Dissolve(call, WorthOf(call.world, TakeGem(call, asked.index)));
})

ROUTE([](Call& call, const UL_villagecp_gem_quickSolution&) {
  int crystals = 0;
  // The worth is summed before the list is emptied, as the list is its only source.
  for (int gem : Gems(Hunt(call))) crystals += WorthOf(call.world, gem);
  KeepGems(Hunt(call), {});
  Dissolve(call, crystals);
})

}  // namespace
}  // namespace server
