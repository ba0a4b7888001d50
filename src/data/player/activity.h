// Daily and timed activities.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Escort : public Base_TickData {
  TYPE(TD_Escort, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(lastDateline, int);
  FIELD(escortTimes, int);
  FIELD(escortDateline, int);  // end of the running escort
  FIELD(NPCId, int);
  FIELD(refreshNPCTimes, int);
  FIELD(robedTimes, int);
  FIELD(food, int);
  FIELD(foodRemnant, int);
  FIELD(money, int);
  FIELD(moneyRemnant, int);
  FIELD(robTimes, int);
  FIELD(robDateline, int);  // last robbery
  FIELD(bLv, int);
};

class TD_MagicSpace : public Base_TickData {
  TYPE(TD_MagicSpace, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(lastDateline, int);
  FIELD(refNPCTimes, int);
  FIELD(NPCId, int);
  FIELD(cell1, int);
  FIELD(cdEndTime1, int);
  FIELD(cell2, int);
  FIELD(cdEndTime2, int);
  FIELD(cell3, int);
  FIELD(cdEndTime3, int);
  FIELD(cell4, int);
  FIELD(cdEndTime4, int);
  FIELD(cell5, int);
  FIELD(cdEndTime5, int);
  FIELD(cell6, int);
  FIELD(cdEndTime6, int);
  FIELD(cell7, int);
  FIELD(cdEndTime7, int);
  FIELD(cell8, int);
  FIELD(cdEndTime8, int);
  FIELD(cell9, int);
  FIELD(cdEndTime9, int);
  FIELD(bLv, int);
};

class TD_TradeNPC : public Base_TickData {
  TYPE(TD_TradeNPC, Base_TickData)
  RECORD_KEY()
  FIELD(Id, int);
  FIELD(probability, int);
  FIELD(incomeRatio_money, int);  // percent
  FIELD(incomeRatio_rep, int);
};

class TD_TradeSettings : public Base_TickData {
  TYPE(TD_TradeSettings, Base_TickData)
  RECORD_KEY()
  FIELD(TradeTime, int);
  FIELD(TradeInviteUserNum, int);
  FIELD(TradeFBPrice, int);
  FIELD(TradeInviteTime, int);
  FIELD(TradeNPC, List<Ref<TD_TradeNPC>>);
  FIELD(TradeInviteTimesMax, int);
  FIELD(TradeBaseMoney, int);
  FIELD(TradeBaseReputation, int);
  FIELD(TradeMaxNPCFBPrice, int);
};

class TD_Trade : public Base_TickData {
  TYPE(TD_Trade, Base_TickData)
  RECORD_KEY()
  FIELD(tradeTimes, int);
  FIELD(endDate, int);
  FIELD(isAward, bool);
  FIELD(NPCId, int);  // from 161, the first of settings.TradeNPC
  FIELD(refreshNPCTimes, int);
  FIELD(tradeuIds, String);
  FIELD(tradeInviteTimes, int);
  FIELD(resetDateline, int);
  FIELD(tradeInviteDateline, int);
  FIELD(changeRefreshNPCTimes, int);
  FIELD(settings, Ref<TD_TradeSettings>);
  FIELD(bLv, int);
};

class TD_Worship : public Base_TickData {
  TYPE(TD_Worship, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(wLevel, int);
  FIELD(wLevelExp, int);
  FIELD(lastDateline, int);
  FIELD(wTimes, int);
  FIELD(vuId, String);
  FIELD(vuIdFrom, String);
  FIELD(dunExpTimes, int);
};

class TD_MoonCard : public Base_TickData {
  TYPE(TD_MoonCard, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(startTime, int);
  FIELD(endTime, int);
  FIELD(days, String);  // a digit for each day from startTime: 1 once its reward is taken
};

class TD_WeekReward : public Base_TickData {
  TYPE(TD_WeekReward, Base_TickData)
  RECORD_KEY()
  FIELD(startTime, int);
  FIELD(days, int);
};

class TD_Vip1Reward : public Base_TickData {
  TYPE(TD_Vip1Reward, Base_TickData)
  RECORD_KEY()
  FIELD(rewardStatus, int);
  FIELD(dateline, int);
};

}  // namespace game
