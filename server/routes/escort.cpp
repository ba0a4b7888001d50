// Convoys: sending one, robbing others.
#include <algorithm>

#include "server/competition.h"
#include "server/draws.h"
#include "server/neighbours.h"

namespace server {
namespace {

// The client counts today's voyages and robberies itself.
BonDocument Answer(Request& ask) {
  BonDocument convoy = CopyOf(Convoy(ask));
  convoy.Remove("escortTimes");
  convoy.Remove("robTimes");
  return {{"myEscort", convoy}, {"user", Purse(ask.player)}};
}

const BonValue Rules(Request& ask) {
  return ask.world.Tables()["escort"];
}

BonDocument Send(Request& ask) {
  BonDocument convoy = Convoy(ask);
  if (convoy.GetInt("money") > 0) throw Refusal(1, "上一艘商船的货款还没有收");
  if (convoy.GetInt("escortTimes") >= Rules(ask)["escortTimes"].AsInt()) throw Refusal(1, "今天不能再护送了");
  BonDocument ship = Rules(ask)["NPC"].AsBonArray().At(convoy.GetInt("NPCId")).AsBonDocument();
  int level = ask.player.GetInt("level"), duration = ship.GetInt("duration");
  for (auto [load, left, base] :
       {std::tuple("money", "moneyRemnant", "baseMoney"), {"food", "foodRemnant", "baseFood"}}) {
    convoy.Set(load, ship.GetInt(base) * level);
    convoy.Set(left, ship.GetInt(base) * level);
  }
  convoy.Set("robedTimes", 0);
  convoy.Set("escortDateline", Now() + duration);
  Gain(convoy, "escortTimes", 1);
  ask.player.EnsureBonDocument("raids").Set("ship", Chance(50) ? Now() + duration / 2 : 0);
  return Answer(ask);
}

BonDocument Collect(Request& ask) {
  BonDocument convoy = Convoy(ask);
  if (convoy.GetInt("money") == 0 || convoy.GetInt("escortDateline") > Now())
    throw Refusal(1, "商船还没有到港");
  Gain(ask.player, "money", convoy.GetInt("moneyRemnant"));
  Gain(ask.player, "goodsNum", convoy.GetInt("foodRemnant"));
  for (const char* field : {"money", "food", "moneyRemnant", "foodRemnant"}) convoy.Set(field, 0);
  convoy.Set("NPCId", AnyShip(ask.world));
  return Answer(ask);
}

BonDocument BestShip(Request& ask) {
  BonDocument vip = ask.world.Row("VipPrivilege", "vipLevel", ask.player.GetInt("vipLevel"));
  if (vip.GetInt("buyNPCEscort") == 0) throw Refusal(1, "贵宾等级还不够");
  if (Convoy(ask).GetInt("money") > 0) throw Refusal(1, "商船已经出发了");
  Pay(ask, {.diamonds = Rules(ask)["MaxNPCFBPrice"].AsInt()});
  Convoy(ask).Set("NPCId", Rules(ask)["NPC"].AsBonArray().Count() - 1);
  return Answer(ask);
}

// Less for each span of levels by which the robber stands above the owner.
int Share(const BonValue& rule, int load, int levelsAbove) {
  int share = load * rule["baseProfitRate"].AsInt() / 100;
  int spans = std::max(0, levelsAbove / std::max(1, rule["levelSpan"].AsInt()));
  return std::max(0, share - spans * share * rule["decreaseProfitRate"].AsInt() / 100);
}

BonDocument Rob(Request& ask) {
  const BonValue rule = Rules(ask)["rob"];
  BonDocument mine = Convoy(ask), owner = PlayerBy(ask.world, ask.p.GetInt("oppuId"));
  BonDocument theirs = ConvoyOf(ask, owner.GetInt("uId"));
  if (mine.GetInt("robTimes") >= rule["Times"].AsInt()) throw Refusal(1, "今天的拦截次数用完了");
  if (mine.GetInt("robDateline") + rule["CD"].AsInt() > Now()) throw Refusal(1, "休整一下再去拦截吧");
  if (theirs.GetInt("robedTimes") >= Rules(ask)["robbedTimes"].AsInt()) throw Refusal(1, "手下留情吧");
  LineUp attackers = PlayersLineUp(ask.world, ask.player, ask.p.GetString("formation", ""));
  if (attackers.Count() == 0) throw Refusal(1, "请先布阵");
  BonDocument report = Fight(attackers, PlayersLineUp(ask.world, owner, owner.GetString("myformation", ""))),
              reward;
  Gain(theirs, "robedTimes", 1);
  Gain(mine, "robTimes", 1);
  mine.Set("robDateline", Now());
  int above = ask.player.GetInt("level") - owner.GetInt("level");
  for (auto [load, kind, field] :
       {std::tuple("moneyRemnant", "Gold", "money"), {"foodRemnant", "Food", "goodsNum"}}) {
    int won = IsWon(report) ? Share(rule, theirs.GetInt(load), above) : 0;
    Gain(theirs, load, -won);
    Gain(ask.player, field, won);
    reward.Set(kind, won);
  }
  BonDocument reply = Answer(ask);
  reply.Set("report", report);
  reply.Set("reward", reward);
  return reply;
}

ROUTE(escort_getMyEscort, "gs", "villagecp/escort/getMyEscort", [](Request& ask) {
  return BonDocument{{"myEscort", Convoy(ask)}};
})
ROUTE(escort_getProcession, "gs", "villagecp/escort/getProcession", [](Request& ask) {
  return BonDocument{{"escortProcession", Convoys(ask)}};
})
ROUTE(escort_escort, "gs", "villagecp/escort/escort", Send)
ROUTE(escort_finishEscort, "gs", "villagecp/escort/finishEscort", Collect)
ROUTE(escort_refreshNPC, "gs", "villagecp/escort/refreshNPC", BestShip)
ROUTE(escort_finishRob, "gs", "villagecp/escort/finishRob", Rob)

ROUTE(escort_clearcdEscort, "gs", "villagecp/escort/clearcdEscort", [](Request& ask) {
  BonDocument convoy = Convoy(ask);
  Pay(ask, {.diamonds = HurryPrice(ask.world, "escort", convoy.GetInt("escortDateline") - Now())});
  convoy.Set("escortDateline", std::min(Now(), convoy.GetInt("escortDateline")));
  return Answer(ask);
})
ROUTE(escort_clearcdRob, "gs", "villagecp/escort/clearcdRob", [](Request& ask) {
  BonDocument convoy = Convoy(ask);
  int rest = Rules(ask)["rob"]["CD"].AsInt();
  Pay(ask, {.diamonds = HurryPrice(ask.world, "rob", convoy.GetInt("robDateline") + rest - Now())});
  convoy.Set("robDateline", std::min(Now() - rest, convoy.GetInt("robDateline")));
  return Answer(ask);
})

}  // namespace
}  // namespace server
