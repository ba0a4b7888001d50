// Convoys: sending one, robbing others.
#include <algorithm>

#include "server/competition.h"
#include "server/draws.h"
#include "server/neighbours.h"

namespace server {
namespace {

// The client counts today's voyages and robberies itself.
BonDocument Answer(Call& call) {
  // The counters are removed from a copy. Taken from the stored convoy they would be lost, and
  // with them the daily limits that Send and Rob check.
  BonDocument convoy = CopyOf(Convoy(call));
  convoy.Remove("escortTimes");
  convoy.Remove("robTimes");
  return {{"myEscort", convoy}, {"user", Purse(call.me)}};
}

const BonValue Rules(Call& call) {
  return call.world.Tables()["escort"];
}

BonDocument Send(Call& call) {
  BonDocument convoy = Convoy(call);
  // Money above 0 marks a convoy as sent and not yet collected. Collect sets it back to 0; until
  // then neither Send nor BestShip goes through.
  if (convoy.GetInt("money") > 0) throw Refusal(1, "上一艘商船的货款还没有收");
  if (convoy.GetInt("escortTimes") >= Rules(call)["escortTimes"].AsInt())
    throw Refusal(1, "今天不能再护送了");
  // NPCId is a position in the list of ships, not an id to search for.
  BonDocument ship = Rules(call)["NPC"].AsBonArray().At(convoy.GetInt("NPCId")).AsBonDocument();
  int level = call.me.GetInt("level"), duration = ship.GetInt("duration");
  // Each load is stored twice: as it was at departure, and as what remains after robberies. A base
  // of 100 at level 20 puts 2000 in both, and Rob lowers only the second.
  for (auto [load, left, base] :
       {std::tuple("money", "moneyRemnant", "baseMoney"), {"food", "foodRemnant", "baseFood"}}) {
    convoy.Set(load, ship.GetInt(base) * level);
    convoy.Set(left, ship.GetInt(base) * level);
  }
  // The count of robberies suffered belongs to one voyage, so it starts again here, while
  // escortTimes goes on counting.
  convoy.Set("robedTimes", 0);
  convoy.Set("escortDateline", Now() + duration);
  Gain(convoy, "escortTimes", 1);
  // If Chance(50) succeeds, a moment halfway through the voyage is noted, 1800 seconds after
  // departure for a duration of 3600. Zero stands for no raid.
  Private(call.me).EnsureBonDocument("raids").Set("ship", Chance(50) ? Now() + duration / 2 : 0);
  return Answer(call);
}

BonDocument Collect(Call& call) {
  BonDocument convoy = Convoy(call);
  if (convoy.GetInt("money") == 0 || convoy.GetInt("escortDateline") > Now())
    throw Refusal(1, "商船还没有到港");
  // What is paid out is the remainder, so robberies during the voyage come off the owner's income.
  Gain(call.me, "money", convoy.GetInt("moneyRemnant"));
  Gain(call.me, "goodsNum", convoy.GetInt("foodRemnant"));
  // Clearing money is what allows the next voyage; the ship for it is chosen straight away.
  for (const char* field : {"money", "food", "moneyRemnant", "foodRemnant"}) convoy.Set(field, 0);
  convoy.Set("NPCId", AnyShip(call.world));
  return Answer(call);
}

BonDocument BestShip(Call& call) {
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  if (vip.GetInt("buyNPCEscort") == 0) throw Refusal(1, "贵宾等级还不够");
  if (Convoy(call).GetInt("money") > 0) throw Refusal(1, "商船已经出发了");
  // The payment comes after both refusals, so diamonds are not spent when the ship cannot be
  // changed.
  Pay(call, {.diamonds = Rules(call)["MaxNPCFBPrice"].AsInt()});
  // The best ship is taken to be the last in the list, so the order of that table matters.
  Convoy(call).Set("NPCId", Rules(call)["NPC"].AsBonArray().Count() - 1);
  return Answer(call);
}

// Less for each span of levels by which the robber stands above the owner.
int Share(const BonValue& rule, int load, int levelsAbove) {
  // With a load of 2000, a rate of 10, a span of 5 levels, a decrease of 20 and a robber 12 levels
  // above, the share is 200, the spans are 2, and 200 - 2 * 200 * 20 / 100 = 120 remains.
  int share = load * rule["baseProfitRate"].AsInt() / 100;
  // A robber below the owner gets no extra, as negative spans become 0. A span of at least 1
  // avoids dividing by zero.
  int spans = std::max(0, levelsAbove / std::max(1, rule["levelSpan"].AsInt()));
  // Six spans at 20 percent would take more than the whole share; the lower bound turns that into
  // 0 instead of a negative gain.
  return std::max(0, share - spans * share * rule["decreaseProfitRate"].AsInt() / 100);
}

BonDocument Rob(Call& call) {
  const BonValue rule = Rules(call)["rob"];
  BonDocument mine = Convoy(call), owner = PlayerBy(call.world, call.p.GetInt("oppuId"));
  BonDocument theirs = ConvoyOf(call, owner.GetInt("uId"));
  // The robber's daily limit, his rest and the limit on the victim's ship are all checked before
  // the fight, so a refused attempt changes none of the counters.
  if (mine.GetInt("robTimes") >= rule["Times"].AsInt()) throw Refusal(1, "今天的拦截次数用完了");
  if (mine.GetInt("robDateline") + rule["CD"].AsInt() > Now()) throw Refusal(1, "休整一下再去拦截吧");
  if (theirs.GetInt("robedTimes") >= Rules(call)["robbedTimes"].AsInt()) throw Refusal(1, "手下留情吧");
  LineUp attackers = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
  if (attackers.Count() == 0) throw Refusal(1, "请先布阵");
  BonDocument report = Fight(attackers, PlayersLineUp(call.world, owner, owner.GetString("myformation", ""))),
              reward;
  // The attempt counts for both sides and starts the rest even if the fight is lost.
  Gain(theirs, "robedTimes", 1);
  Gain(mine, "robTimes", 1);
  mine.Set("robDateline", Now());
  int above = call.me.GetInt("level") - owner.GetInt("level");
  for (auto [load, kind, field] :
       {std::tuple("moneyRemnant", "Gold", "money"), {"foodRemnant", "Food", "goodsNum"}}) {
    int won = IsWon(report) ? Share(rule, theirs.GetInt(load), above) : 0;
    // The loot leaves the remainder, so the next robber's share is reckoned from less: at 10
    // percent 2000 gives 200, then 1800 gives 180.
    Gain(theirs, load, -won);
    Gain(call.me, field, won);
    reward.Set(kind, won);
  }
  // The answer is made after the loot is booked, so its purse already contains it.
  BonDocument reply = Answer(call);
  reply.Set("report", report);
  reply.Set("reward", reward);
  return reply;
}

ROUTE_BY_NAME(escort_getMyEscort, "gs", "villagecp/escort/getMyEscort", [](Call& call) {
  // Unlike Answer, this sends the convoy whole, with the daily counters.
  return BonDocument{{"myEscort", Convoy(call)}};
})
ROUTE_BY_NAME(escort_getProcession, "gs", "villagecp/escort/getProcession", [](Call& call) {
  return BonDocument{{"escortProcession", Convoys(call)}};
})
ROUTE_BY_NAME(escort_escort, "gs", "villagecp/escort/escort", Send)
ROUTE_BY_NAME(escort_finishEscort, "gs", "villagecp/escort/finishEscort", Collect)
ROUTE_BY_NAME(escort_refreshNPC, "gs", "villagecp/escort/refreshNPC", BestShip)
ROUTE_BY_NAME(escort_finishRob, "gs", "villagecp/escort/finishRob", Rob)

ROUTE_BY_NAME(escort_clearcdEscort, "gs", "villagecp/escort/clearcdEscort", [](Call& call) {
  BonDocument convoy = Convoy(call);
  Pay(call, {.diamonds = HurryPrice(call.world, "escort", convoy.GetInt("escortDateline") - Now())});
  // The minimum only ever brings the arrival forward; a ship already in port keeps its earlier
  // time. Collect then finds it arrived.
  convoy.Set("escortDateline", std::min(Now(), convoy.GetInt("escortDateline")));
  return Answer(call);
})
ROUTE_BY_NAME(escort_clearcdRob, "gs", "villagecp/escort/clearcdRob", [](Call& call) {
  BonDocument convoy = Convoy(call);
  int rest = Rules(call)["rob"]["CD"].AsInt();
  Pay(call, {.diamonds = HurryPrice(call.world, "rob", convoy.GetInt("robDateline") + rest - Now())});
  // Setting the last robbery back by the full rest makes robDateline plus the rest equal to now,
  // which Rob accepts because it refuses only later times.
  convoy.Set("robDateline", std::min(Now() - rest, convoy.GetInt("robDateline")));
  return Answer(call);
})

}  // namespace
}  // namespace server
