// Trade caravans: the player's own, and those of friends that come by.
#include <algorithm>

#include "data/rules/caravans.h"
#include "data/seeds/building_type.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/social/social.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

struct Kind {
  int probability, gold, reputation;  // percent
};
// The order matters: a kind's place here plus kFirstKind is its NPCId, and higher station levels
// open the list from the front. The probabilities sum to 100.
const Kind kKinds[] = {{45, 100, 100}, {28, 130, 125}, {16, 170, 160}, {8, 230, 210}, {3, 320, 280}};

BonDocument Settings() {
  BonArray kinds;
  for (const Kind& kind : kKinds) {
    kinds.Add(BonDocument{{"Id", CaravanRules::kFirstKind + kinds.Count()},
                          {"probability", kind.probability},
                          {"incomeRatio_money", kind.gold},
                          {"incomeRatio_rep", kind.reputation}});
  }
  return {{"TradeTime", 1800},     {"TradeInviteUserNum", 5},  {"TradeFBPrice", 10},
          {"TradeInviteTime", 90}, {"TradeNPC", kinds},        {"TradeInviteTimesMax", 20},
          {"TradeBaseMoney", 800}, {"TradeBaseReputation", 5}, {"TradeMaxNPCFBPrice", 50}};
}

// Draws among the first kinds only. With 2 the weights are 45 and 28, so the first kind has 45
// chances in 73.
int AnyKind(size_t kinds = std::size(kKinds)) {
  std::vector<int> weights;
  for (size_t i = 0; i < kinds; ++i) weights.push_back(kKinds[i].probability);
  return CaravanRules::kFirstKind + Draw(weights);
}

// One that works with a station of that level.
int AnyPartner(Call& call) {
  // The clamp leaves one kind to draw from even at level 0, and stops at the end of the table for
  // levels above 5.
  return AnyKind(size_t(std::clamp(LevelOfBuilding(call, Building_贸易站), 1, int(std::size(kKinds)))));
}

// The client reads the rules from the record.
EVERY_DAY([](Call& call) {
  BonDocument trade = call.me.EnsureBonDocument("myTrade");
  // Only a new record gets a partner and a state; a caravan on its way is left alone. An endDate
  // of 0 means that none was sent yet.
  if (!trade.Contains("NPCId")) {
    trade.Set("endDate", 0);
    trade.Set("isAward", false);
    trade.Set("NPCId", AnyPartner(call));
  }
  trade.Set("tradeInviteTimes", 0);
  trade.Set("settings", Settings());
})

BonDocument Caravan(Call& call) {
  return call.me["myTrade"].AsBonDocument();
}

const Kind& KindOf(const BonDocument& caravan) {
  // An id outside the table falls to the nearest kind instead of reading beyond the array.
  return kKinds[std::clamp(caravan.GetInt("NPCId") - CaravanRules::kFirstKind, 0, 4)];
}

// --- the player's own ---

ROUTE([](Call& call, const UL_villagecp_trade_getmytrade&) { call.reply.Set("myTrade", Caravan(call)); })

ROUTE([](Call& call, const UL_villagecp_trade_sendtrade&) {
  BonDocument trade = Caravan(call);
  Need(trade.GetInt("endDate") == 0 || trade.GetBoolean("isAward"), "商队还没有回来");
  std::vector<int> friends = Others(call.me, "friends");
  friends.resize(std::min(friends.size(), size_t(Settings().GetInt("TradeInviteUserNum"))));
  std::string hosts;
  for (int uId : friends) hosts += Concat(hosts.empty() ? "" : ",", uId);
  trade.Set("endDate", Now() + Settings().GetInt("TradeTime"));
  trade.Set("isAward", false);
  trade.Set("tradeuIds", hosts);
  trade.Set("tradeTimes", int(friends.size()));
})

ROUTE([](Call& call, const UL_villagecp_trade_clearcd&) {
  BonDocument trade = Caravan(call);
  int left = trade.GetInt("endDate") - Now();
  if (left <= 0) return;
  Pay(call, {.diamonds = HurryPrice(call.world, "trade", left)});
  // Just in the past and not 0, since gettradeaward takes 0 for a caravan that was never sent.
  trade.Set("endDate", Now() - 1);
})

ROUTE([](Call& call, const UL_villagecp_trade_gettradeaward&) {
  BonDocument trade = Caravan(call);
  int end = trade.GetInt("endDate");
  Need(!trade.GetBoolean("isAward") && end > 0 && end <= Now(), "商队还没有回来");
  const Kind& kind = KindOf(trade);
  // A caravan sent without friends still pays once.
  int times = std::max(1, trade.GetInt("tradeTimes"));
  // Divided before times is applied, so fractions are lost for each visit: at 130 and 125 percent
  // with 3 friends this gives 3 * 1040 = 3120 money, and the reputation is 3 * 6 = 18, not 3 *
  // 6.25.
  Gain(call.me, "money", times * (Settings().GetInt("TradeBaseMoney") * kind.gold / 100));
  Gain(call.me, "reputation", times * (Settings().GetInt("TradeBaseReputation") * kind.reputation / 100));
  // This both stops a second payout and lets sendtrade start again. The new partner is drawn after
  // the pay is worked out from the old one.
  trade.Set("isAward", true);
  trade.Set("NPCId", AnyPartner(call));
})

ROUTE([](Call& call, const UL_villagecp_trade_refreshNPC&) {
  constexpr int kGreatest = CaravanRules::kFirstKind + int(std::size(kKinds)) - 1;
  Need(VipRow(call).GetInt("buyNPCTrade") > 0, "VIP等级还不够");
  Need(Caravan(call).GetInt("NPCId") != kGreatest, "传奇商队已经在等你了");
  Pay(call, {.diamonds = Settings().GetInt("TradeMaxNPCFBPrice")});
  Caravan(call).Set("NPCId", kGreatest);
})

// --- visits ---

ROUTE([](Call& call, const UL_villagecp_trade_getmytradeInvite&) {
  std::vector<int> friends = Others(call.me, "friends");
  BonArray invites;
  if (!friends.empty()) {
    BonDocument guest = PlayerBy(call.world, Random::Pick(friends));
    BonDocument invite{{"fuId", guest["uId"]}, {"fsId", guest["serverId"]}, {"endDate", Now() + kHour},
                       {"NPCId", AnyKind()},   {"fName", guest["uName"]},   {"fAvatar", guest["uAvatar"]}};
    // Kept on the server so that accepttrade can check the guest and take the kind from here, not
    // from the request. A new invite replaces the one before.
    Social(call.me).Set("caravan", invite);
    invites.Add(invite);
  }
  call.reply.Set("myTradeInvite", invites);
})

ROUTE([](Call& call, const UL_villagecp_trade_accepttrade& asked) {
  BonDocument invite = Social(call.me)["caravan"].AsBonDocument();
  Need(!invite.IsNone() && invite.GetInt("fuId") == asked.fuid, "这支商队已经走了");
  int gold = CaravanRules::VisitGold(call.me.GetInt("level"), KindOf(invite).gold);
  // Removed before paying, so one invite pays once; a second request finds none and is refused.
  Social(call.me).Remove("caravan");
  Gain(Caravan(call), "tradeInviteTimes", 1);
  Gain(call.me, "money", gold);
  call.reply.Set("changeAmt", gold);
})

}  // namespace
}  // namespace server
