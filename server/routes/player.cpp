// The player's own day: midnight, stamina, saved choices.
#include <algorithm>

#include "server/activities.h"
#include "server/island.h"

namespace server {
namespace {

ROUTE(refreshByDay, "gs", "manor/index/refreshByDay", [](Call& call) {
  BonDocument user = Purse(call.me);
  for (const char* count :
       {"usedGoldTTimes", "usedGoodsTTimes", "usedManaTTimes", "usedDayLTimes", "usedCGTimes"}) {
    call.me.Set(count, 0);
    user.Set(count, 0);
  }
  // The day's targets begin anew.
  BonDocument day{{"uId", call.uId()}, {"dateline", Now()}, {"rewardProgress", 0}};
  for (const BonElement& count : call.me["myDailyTarget"].AsBonDocument()) {
    if (!day.Contains(count.name.view())) day.Set(count.name, 0);
  }
  call.me.Set("myDailyTarget", day);
  PrepareActivities(call);
  BonDocument mine{{"resetMapTimes", call.me["myMine"]["resetMapTimes"]}};
  BonDocument reply{{"user", user}, {"myDailyTarget", day}, {"myMine", mine}};
  for (const char* record : {"myMagicSpace", "myMeditation", "myFurnace"}) {
    if (call.me.Contains(record)) reply.Set(record, call.me[record]);
  }
  return reply;
})

ROUTE(save, "gs", "villagecp/user/save", [](Call& call) {
  call.me.EnsureBonDocument("mysave").Set(game::Concat(call.p.GetInt("k")), call.p["v"]);
  return BonDocument();
})

// Stamina grows by the clock; the player's device says when to look.
ROUTE(manaFree, "gs", "villagecp/user/manaFree", [](Call& call) {
  BonValue rule = call.world.Config()["manaSetting"];
  int pause = std::max(1, rule["spaceTime"].AsInt()), mana = call.me.GetInt("mana");
  int most = call.me.GetInt("manaMax"), times = (Now() - call.me.GetInt("manaLastGetDate")) / pause;
  if (mana < most) call.me.Set("mana", std::min(most, mana + times * rule["addNum"].AsInt()));
  call.me.Set("manaLastGetDate", call.me.GetInt("manaLastGetDate") + times * pause);
  BonDocument user = Purse(call.me);
  user.Set("manaLastGetDate", call.me["manaLastGetDate"]);
  return BonDocument{{"user", user}};
})

}  // namespace
}  // namespace server
