// Daily and timed activities.
#pragma once

#include <vector>

#include "core/reflect/base_data.h"

namespace game {

class SD_WorshipItems;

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

  // Seconds until the escort ends, and until the player may rob again; the last counts on below 0.
  int GetEscortRemainTime(double curServerTime) const;
  int GetRobLeftCDSecond(double curServerTime) const;
  int GetRobRemainTime(double curServerTime) const;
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

  bool IsOpen(int index) const;  // cells count from 0 here
  int EndOfWait(int index) const;
  bool GetSpace() const;        // some open cell is free
  int Get魔力提醒时间() const;  // when the first open cell is; 2147483647 without one

 private:
  struct Cell;
  static const Cell (&Cells())[9];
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
  FIELD(NPCId, int);  // kind of the caravan, from CaravanRules::kFirstKind
  FIELD(refreshNPCTimes, int);
  FIELD(tradeuIds, String);
  FIELD(tradeInviteTimes, int);
  FIELD(resetDateline, int);
  FIELD(tradeInviteDateline, int);
  FIELD(changeRefreshNPCTimes, int);
  FIELD(settings, Ref<TD_TradeSettings>);
  FIELD(bLv, int);

  std::vector<int> tradeuIds_Ex() const;
  int GetTradeAmt() const;  // what the caravan brings; 0 for an unknown partner
  int GetTradeReputation() const;

 private:
  int Income(int TD_TradeSettings::* base, int TD_TradeNPC::* ratio) const;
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

  Ref<SD_WorshipItems> LvSeed() const;
  int get已瞻仰次数() const;
};

class TD_MoonCard : public Base_TickData {
  TYPE(TD_MoonCard, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(startTime, int);
  FIELD(endTime, int);
  FIELD(days, String);  // a digit for each day from startTime: 1 once its reward is taken

  bool Is有效() const;
  bool Is今日已领取() const;
};

class TD_WeekReward : public Base_TickData {
  TYPE(TD_WeekReward, Base_TickData)
  RECORD_KEY()
  FIELD(startTime, int);
  FIELD(days, int);

  bool is今日已签() const;
};

class TD_Vip1Reward : public Base_TickData {
  TYPE(TD_Vip1Reward, Base_TickData)
  RECORD_KEY()
  FIELD(rewardStatus, int);
  FIELD(dateline, int);

  bool 已领取() const { return rewardStatus != 0 || taken_; }
  void Set已领取(bool taken) { taken_ = taken; }

 private:
  bool taken_ = false;  // before the server says so
};

}  // namespace game
