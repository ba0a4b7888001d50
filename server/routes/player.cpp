// The player's own day: midnight, stamina, saved choices.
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
  return BonDocument{{"user", user}};
})

ROUTE(save, "gs", "villagecp/user/save", [](Request& ask) {
  ask.player.EnsureBonDocument("mysave").Set(game::Concat(ask.p.GetInt("k")), ask.p["v"]);
  return BonDocument();
})

ROUTE(manaFree, "gs", "villagecp/user/manaFree", [](Request& ask) {
  Gain(ask.player, "mana", ask.world.Config()["manaSetting"]["receiveNum"].AsInt());
  ask.player.Set("manaLastReceiveDate", Now());
  BonDocument user = Purse(ask.player);
  user.Set("manaLastReceiveDate", Now());
  return BonDocument{{"user", user}};
})

}  // namespace
}  // namespace server
