// The player's convoys, and robbing those of others.
#include <algorithm>

#include "net/requests/village_a_to_f.h"
#include "server/competition/competition.h"
#include "server/draws.h"
#include "server/neighbours/neighbours.h"

namespace server {
namespace {

using namespace game;  // its requests

const BonValue Rules(Call& call) {
  return call.world.Tables()["escort"];
}

// The client counts today's voyages and robberies by itself.
void TellWithoutCounts(Call& call) {
  // Works on a copy: removing the counts from the record itself would lose what the daily limits
  // are checked against.
  BonDocument convoy = CopyOf(Convoy(call));
  convoy.Remove("escortTimes");
  convoy.Remove("robTimes");
  call.reply.Set("myEscort", convoy);
}

// Called for its effect: a raid that is due gets settled, though nothing is put into the reply
// here.
ROUTE([](Call& call, const UL_villagecp_escort_getMyEscort&) { Convoy(call); })
ROUTE([](Call& call, const UL_villagecp_escort_getProcession&) {
  call.reply.Set("escortProcession", Convoys(call));
})

// --- one's own ---

ROUTE([](Call& call, const UL_villagecp_escort_escort&) {
  BonDocument convoy = Convoy(call);
  // Money of 0 means that no ship is out or waiting to be paid for.
  Need(convoy.GetInt("money") == 0, "上一艘商船的货款还没有收");
  Need(convoy.GetInt("escortTimes") < Rules(call)["escortTimes"].AsInt(), "今天不能再护送了");
  BonDocument ship = Rules(call)["NPC"].AsBonArray().At(convoy.GetInt("NPCId")).AsBonDocument();
  int level = call.me.GetInt("level"), duration = ship.GetInt("duration");
  // The load is stored twice. Robbers reduce the remnant, while the full amount goes on marking
  // the ship as out until its payment is collected.
  for (const char* load : {"money", "moneyRemnant"}) convoy.Set(load, ship.GetInt("baseMoney") * level);
  for (const char* load : {"food", "foodRemnant"}) convoy.Set(load, ship.GetInt("baseFood") * level);
  convoy.Set("robedTimes", 0);
  convoy.Set("escortDateline", Now() + duration);
  Gain(convoy, "escortTimes", 1);
  // Half of the voyages get a raid, at the middle of the way: a ship that sails for 3600 seconds
  // is met after 1800. The 0 also wipes out any earlier time.
  Private(call.me).EnsureBonDocument("raids").Set("ship", Chance(50) ? Now() + duration / 2 : 0);
  TellWithoutCounts(call);
})

ROUTE([](Call& call, const UL_villagecp_escort_finishEscort&) {
  BonDocument convoy = Convoy(call);
  // Both tests are needed, since a ship that hasn't sailed has an old arrival time and would pass
  // the second one.
  Need(convoy.GetInt("money") > 0 && convoy.GetInt("escortDateline") <= Now(), "商船还没有到港");
  Gain(call.me, "money", convoy.GetInt("moneyRemnant"));
  Gain(call.me, "goodsNum", convoy.GetInt("foodRemnant"));
  // Emptying the load prevents a second payment and allows the next voyage.
  for (const char* field : {"money", "food", "moneyRemnant", "foodRemnant"}) convoy.Set(field, 0);
  convoy.Set("NPCId", AnyShip(call));
})

ROUTE([](Call& call, const UL_villagecp_escort_refreshNPC&) {
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  Need(vip.GetInt("buyNPCEscort") != 0, "VIP等级还不够");
  BonDocument convoy = Convoy(call);
  int greatest = Rules(call)["NPC"].AsBonArray().Count() - 1;
  Need(convoy.GetInt("money") == 0, "商船已经出发了");
  Need(convoy.GetInt("NPCId") != greatest, "传奇商船已经在等你了");
  // Paid after all the checks, so that a refusal costs no diamonds.
  Pay(call, {.diamonds = Rules(call)["MaxNPCFBPrice"].AsInt()});
  convoy.Set("NPCId", greatest);
})

ROUTE([](Call& call, const UL_villagecp_escort_clearcdEscort&) {
  BonDocument convoy = Convoy(call);
  Pay(call, {.diamonds = HurryPrice(call.world, "escort", convoy.GetInt("escortDateline") - Now(), false)});
  // The minimum leaves an arrival that is already past as it was.
  convoy.Set("escortDateline", std::min(Now(), convoy.GetInt("escortDateline")));
  Private(call.me).EnsureBonDocument("raids").Set("ship", 0);  // nobody robs it in harbour
})

// --- those of others ---

// Less for each span of levels by which the robber is above the owner.
int Share(const BonValue& rule, int load, int levelsAbove) {
  // With a load of 1000, rates of 20 and 10 and a span of 5, a robber 12 levels above gets 200
  // less two spans of 20, so 160. One below the owner gets the plain 200. The inner maximum avoids
  // dividing by zero.
  int share = load * rule["baseProfitRate"].AsInt() / 100;
  int spans = std::max(0, levelsAbove / std::max(1, rule["levelSpan"].AsInt()));
  return std::max(0, share - spans * share * rule["decreaseProfitRate"].AsInt() / 100);
}

// What leaves the convoy is exactly what the player gains, under the name that his own record uses
// for it.
int Take(Call& call, BonDocument convoy, const char* load, const char* field, int levelsAbove) {
  int won = Share(Rules(call)["rob"], convoy.GetInt(load), levelsAbove);
  Gain(convoy, load, -won);
  Gain(call.me, field, won);
  return won;
}

ROUTE([](Call& call, const UL_villagecp_escort_finishRob& asked) {
  const BonValue rule = Rules(call)["rob"];
  BonDocument mine = Convoy(call), owner = PlayerBy(call.world, asked.oppuId);
  BonDocument theirs = ConvoyOf(call, asked.oppuId);
  Need(mine.GetInt("robTimes") < rule["Times"].AsInt(), "今天的拦截次数用完了");
  Need(IsOver(mine.GetInt("robDateline") + rule["CD"].AsInt()), "休整一下再去拦截吧");
  Need(theirs.GetInt("robedTimes") < Rules(call)["robbedTimes"].AsInt(), "手下留情吧");
  LineUp attackers = PlayersLineUp(call.world, call.me, asked.formation);
  Need(attackers.Count() > 0, "请先布阵");
  BonDocument report = Fight(attackers, DefendersOf(call.world, owner)), reward{{"Gold", 0}, {"Food", 0}};
  Gain(theirs, "robedTimes", 1);
  // Counted before the result is looked at: a lost fight also uses up an attempt and starts the
  // rest.
  Gain(mine, "robTimes", 1);
  mine.Set("robDateline", Now());
  if (IsWon(report)) {
    int above = call.me.GetInt("level") - owner.GetInt("level");
    reward.Set("Gold", Take(call, theirs, "moneyRemnant", "money", above));
    reward.Set("Food", Take(call, theirs, "foodRemnant", "goodsNum", above));
  }
  // Replaces the whole reply, so the convoy has to be added afterwards.
  call.reply = {{"report", report}, {"reward", reward}};
  TellWithoutCounts(call);
})

ROUTE([](Call& call, const UL_villagecp_escort_clearcdRob&) {
  BonDocument convoy = Convoy(call);
  int rest = Rules(call)["rob"]["CD"].AsInt();
  Pay(call, {.diamonds = HurryPrice(call.world, "rob", convoy.GetInt("robDateline") + rest - Now(), false)});
  // robDateline holds the time of the last robbery, so it is moved back by the whole rest: with
  // 600 seconds, at 10000 it becomes 9400. An older time is kept.
  convoy.Set("robDateline", std::min(Now() - rest, convoy.GetInt("robDateline")));
})

}  // namespace
}  // namespace server
