// The player's own day: midnight, stamina, saved choices.
#include <algorithm>

#include "server/activities.h"
#include "server/island.h"

namespace server {
namespace {

ROUTE(refreshByDay, "gs", "manor/index/refreshByDay", [](Request& ask) {
  BonDocument user = Purse(ask.player);
  for (const char* count :
       {"usedGoldTTimes", "usedGoodsTTimes", "usedManaTTimes", "usedDayLTimes", "usedCGTimes"}) {
    ask.player.Set(count, 0);
    user.Set(count, 0);
  }
  // The day's targets begin anew.
  BonDocument day{{"uId", ask.uId()}, {"dateline", Now()}, {"rewardProgress", 0}};
  for (const BonElement& count : ask.player["myDailyTarget"].AsBonDocument()) {
    if (!day.Contains(count.name.view())) day.Set(count.name, 0);
  }
  ask.player.Set("myDailyTarget", day);
  PrepareActivities(ask);
  BonDocument mine{{"resetMapTimes", ask.player["myMine"]["resetMapTimes"]}};
  BonDocument reply{{"user", user}, {"myDailyTarget", day}, {"myMine", mine}};
  for (const char* record : {"myMagicSpace", "myMeditation", "myFurnace"}) {
    if (ask.player.Contains(record)) reply.Set(record, ask.player[record]);
  }
  return reply;
})

ROUTE(save, "gs", "villagecp/user/save", [](Request& ask) {
  ask.player.EnsureBonDocument("mysave").Set(game::Concat(ask.p.GetInt("k")), ask.p["v"]);
  return BonDocument();
})

// Stamina grows by the clock; the player's device says when to look.
ROUTE(manaFree, "gs", "villagecp/user/manaFree", [](Request& ask) {
  BonValue rule = ask.world.Config()["manaSetting"];
  int pause = std::max(1, rule["spaceTime"].AsInt()), mana = ask.player.GetInt("mana");
  int most = ask.player.GetInt("manaMax"), times = (Now() - ask.player.GetInt("manaLastGetDate")) / pause;
  if (mana < most) ask.player.Set("mana", std::min(most, mana + times * rule["addNum"].AsInt()));
  ask.player.Set("manaLastGetDate", ask.player.GetInt("manaLastGetDate") + times * pause);
  BonDocument user = Purse(ask.player);
  user.Set("manaLastGetDate", ask.player["manaLastGetDate"]);
  return BonDocument{{"user", user}};
})

}  // namespace
}  // namespace server
