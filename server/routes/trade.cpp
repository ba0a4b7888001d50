// Trade caravans: the player's own, and those of friends that come by.
#include <algorithm>

#include "server/draws.h"
#include "server/island.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

// Kinds are numbered upwards from kFirstKind, so the five rows below have the ids 161 to 165, and
// an id minus kFirstKind is the index in kKinds.
constexpr int kFirstKind = 161, kStation = 3008;

struct Kind {
  int probability, gold, reputation;  // percent
};
// The probabilities must add up to 100, or the loop in AnyKind could run past the last row. The
// order matters too, since BestKind takes the last one.
const Kind kKinds[] = {{45, 100, 100}, {28, 130, 125}, {16, 170, 160}, {8, 230, 210}, {3, 320, 280}};

BonDocument Settings() {
  BonArray kinds;
  for (const Kind& kind : kKinds) {
    // The count is read before the new entry is in the list, so the first kind gets 161 and the
    // last 165.
    kinds.Add(BonDocument{{"Id", kFirstKind + kinds.Count()},
                          {"probability", kind.probability},
                          {"incomeRatio_money", kind.gold},
                          {"incomeRatio_rep", kind.reputation}});
  }
  // Send, Collect and BestKind read their numbers from this same document, so what the client is
  // told and what the server reckons with stay equal.
  return {{"TradeTime", 1800},     {"TradeInviteUserNum", 5},  {"TradeFBPrice", 10},
          {"TradeInviteTime", 90}, {"TradeNPC", kinds},        {"TradeInviteTimesMax", 20},
          {"TradeBaseMoney", 800}, {"TradeBaseReputation", 5}, {"TradeMaxNPCFBPrice", 50}};
}

// Walks down the table, taking off each share it passes. A luck of 80 becomes 35, then 7, which is
// below 16, so the result is 163.
int AnyKind() {
  int luck = Random::Below(100), kind = 0;
  while (luck >= kKinds[kind].probability) luck -= kKinds[kind++].probability;
  return kFirstKind + kind;
}

}  // namespace

// Makes the record on first use and brings it up to date after that; the handlers of the player's
// own caravan work on what it returns.
BonDocument Caravan(Call& call) {
  BonDocument trade = call.me["myTrade"].AsBonDocument();
  if (trade.IsNone()) {
    trade = BonDocument{
        {"tradeTimes", 0}, {"endDate", 0}, {"isAward", false}, {"NPCId", AnyKind()}, {"tradeuIds", ""}};
    call.me.Set("myTrade", trade);
  }
  // This is the number of the day, not a time. A different number from the stored one starts the
  // invitation count again.
  int today = Now() / kDay;
  if (trade.GetInt("tradeInviteDateline") != today) trade.Set("tradeInviteTimes", 0);
  trade.Set("tradeInviteDateline", today);
  // The station's level is copied into the trade record; without a station bLv stays as it was.
  for (const BonElement& building : call.me["mybuildings"].AsBonDocument()) {
    if (building.value["bId"].AsInt() == kStation) trade.Set("bLv", building.value["bLevel"]);
  }
  trade.Set("settings", Settings());
  return trade;
}

namespace {

BonDocument Send(Call& call) {
  BonDocument trade = Caravan(call);
  // An endDate of 0 means no caravan was ever sent. A returned one also blocks the next until its
  // award has been collected.
  if (trade.GetInt("endDate") > 0 && !trade.GetBoolean("isAward")) throw Refusal(1, "商队还没有回来");
  std::vector<int> friends = Others(call.me, "friends");
  // The first five friends at most are hosts; fewer friends make a shorter list, and none is
  // allowed.
  friends.resize(std::min(friends.size(), size_t(Settings().GetInt("TradeInviteUserNum"))));
  std::string hosts;
  for (int uId : friends) hosts += Concat(hosts.empty() ? "" : ",", uId);
  trade.Set("endDate", Now() + Settings().GetInt("TradeTime"));
  trade.Set("isAward", false);
  trade.Set("tradeuIds", hosts);
  trade.Set("tradeTimes", int(friends.size()));
  return {{"myTrade", trade}};
}

BonDocument CallBack(Call& call) {
  BonDocument trade = Caravan(call);
  int left = trade.GetInt("endDate") - Now();
  Pay(call, {.diamonds = HurryPrice(call.world, "trade", left)});
  // One second in the past is enough for Collect to accept the caravan. One that has already
  // returned, or was never sent, keeps its endDate.
  if (left > 0) trade.Set("endDate", Now() - 1);
  return {{"myTrade", trade}, {"user", Purse(call.me)}};
}

BonDocument Collect(Call& call) {
  BonDocument trade = Caravan(call);
  if (trade.GetBoolean("isAward") || trade.GetInt("endDate") == 0 || trade.GetInt("endDate") > Now())
    throw Refusal(1, "商队还没有回来");
  // The clamp keeps the index inside the five kinds even when the stored id is not one of them.
  const Kind& kind = kKinds[std::clamp(trade.GetInt("NPCId") - kFirstKind, 0, 4)];
  // tradeTimes is the number of hosts; a trip without friends still pays once.
  int times = std::max(1, trade.GetInt("tradeTimes"));
  // The percentage is applied and rounded down before it is multiplied by the stops. Kind 163 with
  // three hosts brings 3 * 1360 = 4080 gold and 3 * 8 = 24 reputation.
  Gain(call.me, "money", times * (Settings().GetInt("TradeBaseMoney") * kind.gold / 100));
  Gain(call.me, "reputation", times * (Settings().GetInt("TradeBaseReputation") * kind.reputation / 100));
  trade.Set("isAward", true);
  // The kind is drawn anew after the payment, which still had to use the old one; the new kind is
  // for the next trip.
  trade.Set("NPCId", AnyKind());
  return {{"myTrade", trade}, {"user", Purse(call.me)}};
}

BonDocument BestKind(Call& call) {
  if (call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel")).GetInt("buyNPCTrade") == 0)
    throw Refusal(1, "贵宾等级还不够");
  Pay(call, {.diamonds = Settings().GetInt("TradeMaxNPCFBPrice")});
  BonDocument trade = Caravan(call);
  // This is the last row of kKinds, 165, which pays 320 percent of the gold and 280 of the
  // reputation.
  trade.Set("NPCId", kFirstKind + 4);
  return {{"myTrade", trade}, {"user", Purse(call.me)}};
}

// --- visits ---

BonDocument Invite(Call& call) {
  std::vector<int> friends = Others(call.me, "friends");
  // Without friends there is nobody to pick from, so the answer is an empty list.
  if (friends.empty()) return {{"myTradeInvite", BonArray()}};
  BonDocument guest = PlayerBy(call.world, Random::Pick(friends));
  BonDocument invite{{"fuId", guest["uId"]}, {"fsId", guest["serverId"]}, {"endDate", Now() + 3600},
                     {"NPCId", AnyKind()},   {"fName", guest["uName"]},   {"fAvatar", guest["uAvatar"]}};
  // The invitation is kept with the player, and Receive reckons with this stored copy. A new one
  // takes the place of the old.
  Social(call.me).Set("caravan", invite);
  return {{"myTradeInvite", BonArray{invite}}};
}

BonDocument Receive(Call& call) {
  BonDocument social = Social(call.me), invite = social["caravan"].AsBonDocument(), trade = Caravan(call);
  if (invite.GetInt("fuId") != call.p.GetInt("fuid")) throw Refusal(1, "这支商队已经走了");
  int level = call.me.GetInt("level");
  // The gold grows with the square of the level. At level 10 the base is 2400, so kind 161 brings
  // 2400 and kind 165 brings 7680.
  int gold =
      kKinds[std::clamp(invite.GetInt("NPCId") - kFirstKind, 0, 4)].gold * (4 * level * level + 2000) / 100;
  // Removed on acceptance, so one visit isn't paid twice.
  social.Remove("caravan");
  trade.Set("tradeInviteTimes", trade.GetInt("tradeInviteTimes") + 1);
  Gain(call.me, "money", gold);
  return {{"changeAmt", gold}, {"myTrade", trade}, {"user", Purse(call.me)}};
}

ROUTE_BY_NAME(getmytrade, "gs", "villagecp/trade/getmytrade", [](Call& call) {
  return BonDocument{{"myTrade", Caravan(call)}};
})
ROUTE_BY_NAME(sendtrade, "gs", "villagecp/trade/sendtrade", Send)
ROUTE_BY_NAME(clearcd, "gs", "villagecp/trade/clearcd", CallBack)
ROUTE_BY_NAME(gettradeaward, "gs", "villagecp/trade/gettradeaward", Collect)
ROUTE_BY_NAME(refreshTradeNPC, "gs", "villagecp/trade/refreshNPC", BestKind)
ROUTE_BY_NAME(getmytradeInvite, "gs", "villagecp/trade/getmytradeInvite", Invite)
ROUTE_BY_NAME(accepttrade, "gs", "villagecp/trade/accepttrade", Receive)

}  // namespace
}  // namespace server
