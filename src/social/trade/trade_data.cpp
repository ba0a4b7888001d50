/*
 * Works out from the server's clock how the player's caravan stands, and fetches friends' caravans
 * that want to visit. Logic asks the server at intervals, Take keeps the first invitation of a
 * reply in curTradeInvite, and GetMyTradeInvite hands it over and empties that slot. Slot and
 * timer live in an object that hangs on the player's role and is made at first use.
 */
#include "social/trade/trade_data.h"

#include "core/main_data.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/rules/caravans.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/screens.h"

namespace game {

REGISTER(TradeInvite, "TradeInvite")
REGISTER(DataManager_Trade, "DataManager_Trade")
NEWS(TradeUI, [] { return DataManager_Trade::GetTradeState() < DataManager_Trade::正在跑商; })

static const Ref<TD_Trade>& Mine() {
  return MainData::role->myTrade;
}

DataManager_Trade* DataManager_Trade::instance() {
  Ref<DataManager_Trade>& own = MainData::role->dm_Trade;
  if (!own) own = New<DataManager_Trade>();
  return own.Get();
}

// A caravan whose endDate is the present second still counts as under way. The news condition
// above tests for a state below 正在跑商, so that one must stay last in the enum.
DataManager_Trade::TradeState DataManager_Trade::GetTradeState() {
  if (!Mine() || Mine()->isAward || Mine()->endDate == 0) return 准备跑商;
  return Mine()->endDate < MainData::ServerTimeInt() ? 等待收获 : 正在跑商;
}

int DataManager_Trade::GetTradeTime() {
  return Mine() ? std::max(0, Mine()->endDate - MainData::ServerTimeInt()) : 0;
}

// Kinds count from kFirstKind, so that value reads entry 0 of TradeNPC; a kind outside the table
// pays 0.
int DataManager_Trade::Get接商金币收益(int pncid) {
  int kind = pncid - CaravanRules::kFirstKind;
  if (!Mine() || !Mine()->settings || kind < 0 || kind >= Mine()->settings->TradeNPC.Count()) return 0;
  return CaravanRules::VisitGold(MainData::role->level, Mine()->settings->TradeNPC[kind]->incomeRatio_money);
}

// --- visits ---

bool DataManager_Trade::Logic() {
  if (!Mine()) return false;
  int now = MainData::ServerTimeInt();
  const Ref<TD_TradeSettings>& rules = Mine()->settings;
  if (logicTime_send >= now) return true;
  // Set before the limit is tested, so a player at the limit is also looked at just once per
  // interval. Without rules it is 60 seconds: after a question at 1000, second 1060 is still
  // refused and 1061 may ask.
  logicTime_send = now + (rules ? std::max(1, rules->TradeInviteTime) : 60);
  if (!rules || Mine()->tradeInviteTimes >= rules->TradeInviteTimesMax) return true;
  Ask(New<UL_villagecp_trade_getmytradeInvite>(),
      [self = Ref<DataManager_Trade>(this)](GameCmdContext& ctx) {
        self->Take(ctx.response["myTradeInvite"]);
      },
      {.on = On::AnyReply, .modal = false, .isPoll = true});
  return true;
}

void DataManager_Trade::Take(const BonValue& invites) {
  // A reply without an array withdraws the waiting invitation, while an empty array leaves it in
  // place.
  if (!invites.IsBonArray()) {
    curTradeInvite = nullptr;
    return;
  }
  BonDocument first = invites.AsBonArray().Count() > 0 ? invites[0].AsBonDocument() : nullptr;
  if (first.IsNone()) return;
  curTradeInvite = New<TradeInvite>();
  curTradeInvite->fuId = first.GetInt("fuId");
  curTradeInvite->fsId = first.GetInt("fsId");
  curTradeInvite->endDate = first.GetInt("endDate");
  curTradeInvite->NPCId = first.GetInt("NPCId");
  curTradeInvite->fName = first.GetString("fName");
  curTradeInvite->fAvatar = first.GetString("fAvatar");
}

Ref<TradeInvite> DataManager_Trade::GetMyTradeInvite(const std::vector<int>& visitors) {
  // Returns before the exchange, so the invitation goes on waiting while there are visitors. One
  // with the player's own uId is taken out and dropped.
  if (!visitors.empty()) return nullptr;
  Ref<TradeInvite> invite = std::exchange(curTradeInvite, {});
  return invite && invite->fuId != MainData::role->uId ? invite : nullptr;
}

}  // namespace game
