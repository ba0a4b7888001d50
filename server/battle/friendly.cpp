// Who defends the player, and friendly fights against the defenders of others.
#include <algorithm>

#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/battle/battle.h"
#include "server/call.h"

namespace server {
namespace {

using namespace game;  // its requests

ROUTE([](Call& call, const UL_villagecp_formation_update& asked) {
  Need(PlayersLineUp(call.world, call.me, asked.myformation).Count() > 0, "至少要有一只怪兽上阵");
  call.me.Set("myformation", asked.myformation);
  std::vector<int> standing = SplitInts(asked.myformation.view(), ',');
  for (const BonElement& element : call.me["mypets"].AsBonDocument()) {
    int stands = std::ranges::count(standing, element.value["mypId"].AsInt()) > 0;
    if (element.value["pStatusFormation"].AsInt() != stands)
      element.value.AsBonDocument().Set("pStatusFormation", stands);
  }
})

// In place of a rival who isn't known here, the player's own image fights.
ROUTE([](Call& call, const UL_villagecp_csfight_qiecuo& asked) {
  BonDocument rival = call.world.Player(asked.uId2);
  LineUp mine = PlayersLineUp(call.world, call.me, asked.formation);
  Need(mine.Count() > 0, "请先布阵");
  LineUp theirs = rival.IsNone() ? mine : DefendersOf(call.world, rival);
  if (rival.IsNone()) theirs.name = "镜中的对手";
  Need(theirs.Count() > 0, "对方还没有布阵");
  call.reply.Set("report", Fight(mine, theirs));
})

}  // namespace
}  // namespace server
