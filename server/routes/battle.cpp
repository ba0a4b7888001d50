// Friendly fights.
#include "server/battle.h"
#include "server/call.h"

namespace server {
namespace {

// Against another player's defenders. Whoever is not known here is played by the player's own image.
BonDocument Spar(Call& call) {
  BonDocument rival = call.world.Player(call.p.GetInt("uId2"));
  LineUp mine = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
  if (mine.Count() == 0) throw Refusal(1, "请先布阵");
  LineUp theirs =
      rival.IsNone() ? mine : PlayersLineUp(call.world, rival, rival.GetString("myformation", ""));
  if (rival.IsNone()) theirs.name = "镜中的对手";
  if (theirs.Count() == 0) throw Refusal(1, "对方还没有布阵");
  return BonDocument{{"report", Fight(mine, theirs)}};
}

ROUTE_BY_NAME(qiecuo, "gs", "villagecp/csfight/qiecuo", Spar)

}  // namespace
}  // namespace server
