// The gem merchant and his wheel. He comes to those who have built a jewellery shop, stays for some days, and
// comes again with better gems to those who have risen meanwhile.
#include "server/workshops/gem_merchant.h"

#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr std::string_view kJewelleryTask = "50014";

// What he brings to a player of that level.
BonDocument TierOf(const World& world, int level) {
  BonDocument tier;
  for (const BonValue& row : world.Tables()["GemMachineSeed"].AsBonArray()) {
    if (row["Level"].AsInt() <= level) tier = row.AsBonDocument();
  }
  return tier;
}

int DaysHere(const World& world, const BonDocument& visit) {
  return world.Clock().DaysBetween(visit.GetInt("createDateline"), world.StartOfToday());
}

// "1111:20|1121:20": gems and how likely each is.
int DrawGem(const String& gems) {
  std::vector<int> kinds, weights;
  for (std::string_view entry : SplitFilled(gems.view(), '|')) {
    auto gem = SplitInts(entry, ':');
    if (gem.size() < 2) continue;
    kinds.push_back(gem[0]);
    weights.push_back(gem[1]);
  }
  int drawn = Draw(weights);
  Need(drawn >= 0, "转盘是空的");
  return kinds[size_t(drawn)];
}

// The client counts the draws, too.
ROUTE([](Call& call, const UL_villagecp_gem_luckyDraw&) {
  PrepareGemMachine(call);  // the player may have risen a moment ago
  BonDocument visit = call.me["myGemMachine"].AsBonDocument();
  Need(!visit.IsNone(), "宝石商人还没有来");
  BonDocument tier = TierOf(call.world, visit.GetInt("createLevel"));
  Need(DaysHere(call.world, visit) < tier.GetInt("Day"), "宝石商人已经离开了");
  Need(visit.GetInt("drawTimes") < tier.GetInt("Times"), "今天的次数用完了");
  Pay(call, {.diamonds = tier.GetInt("FBPrice")});
  int kind = DrawGem(tier.GetString("Gems"));
  String known = visit.GetString("gems", "");
  visit.Set("gems", known.IsEmpty() ? Concat(kind) : Concat(known, ",", kind));
  visit.Set("drawTimes", visit.GetInt("drawTimes") + 1);
  visit.Set("drawTotalTimes", visit.GetInt("drawTotalTimes") + 1);
  call.reply.Set("gem", Grant(call, Concat("gem:", kind))["myGems"][0]);
  call.clientBooks = {"myGemMachine"};
})

EVERY_DAY([](Call& call) {
  PrepareGemMachine(call);
  if (call.me.Contains("myGemMachine")) call.me["myGemMachine"].AsBonDocument().Set("drawTimes", 0);
})

}  // namespace

void PrepareGemMachine(Call& call) {
  String done = call.me["myMission"]["finished"].AsString();
  if (!HasPiece(done.view(), ',', kJewelleryTask)) return call.me.Remove("myGemMachine");
  BonDocument visit = call.me.EnsureBonDocument("myGemMachine");
  int level = call.me.GetInt("level");
  BonDocument tier = TierOf(call.world, visit.GetInt("createLevel"));
  bool isFirst = visit.GetInt("createDateline") == 0,
       isOver = DaysHere(call.world, visit) > tier.GetInt("Day");
  bool hasBetter = TierOf(call.world, level).GetInt("Level") > tier.GetInt("Level");
  if (!isFirst && !(isOver && hasBetter)) return;
  visit.Set("uId", call.uId());
  visit.Set("createDateline", Now());
  visit.Set("resetDateline", Now());
  visit.Set("createLevel", level);
  visit.Set("drawTimes", 0);
  visit.Set("gems", "");
}

}  // namespace server
