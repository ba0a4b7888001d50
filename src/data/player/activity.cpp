/*
 * Works out where the player stands in the timed activities, from each record's own fields, the
 * server's time and the design tables. The escort methods take the current time from their caller,
 * while the moon card, the week reward and the magic space read it from MainData. Where a table or
 * row is missing, the result falls back to 0 or an empty row, so callers need no test for null.
 */
#include "data/player/activity.h"

#include <algorithm>
#include <limits>

#include "core/calendar.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/rules/caravans.h"
#include "data/seeds/activities.h"
#include "data/seeds/worship.h"

namespace game {

REGISTER(TD_Escort, "kestrin.palu.data.gs.TD_Escort")
REGISTER(TD_MagicSpace, "kestrin.palu.data.gs.TD_MagicSpace")
REGISTER(TD_TradeNPC, "kestrin.palu.data.gs.TD_TradeNPC")
REGISTER(TD_TradeSettings, "kestrin.palu.data.gs.TD_TradeSettings")
REGISTER(TD_Trade, "kestrin.palu.data.gs.TD_Trade")
REGISTER(TD_Worship, "kestrin.palu.data.gs.TD_Worship")
REGISTER(TD_MoonCard, "kestrin.palu.data.gs.TD_MoonCard")
REGISTER(TD_WeekReward, "kestrin.palu.data.gs.TD_WeekReward")
REGISTER(TD_Vip1Reward, "kestrin.palu.data.gs.TD_Vip1Reward")

namespace {

int RobCooldown() {
  const Ref<SD_Escort>& rules = MainData::sd_allseeds()->escort();
  return rules && rules->rob ? rules->rob->CD : 0;
}

}  // namespace

int TD_Escort::GetEscortRemainTime(double curServerTime) const {
  return std::max(0, int(escortDateline - curServerTime));
}
// Falls below 0 once the cooldown is over: with a CD of 600 and a robbery 700 seconds ago it gives
// -100, which GetRobLeftCDSecond turns into 0.
int TD_Escort::GetRobRemainTime(double curServerTime) const {
  return int(RobCooldown() - (curServerTime - robDateline));
}
int TD_Escort::GetRobLeftCDSecond(double curServerTime) const {
  return std::max(0, GetRobRemainTime(curServerTime));
}

struct TD_MagicSpace::Cell {
  int TD_MagicSpace::*open, TD_MagicSpace::*cdEndTime;
};

// Ties the nine numbered pairs of fields to an index. IsOpen and EndOfWait do not check theirs, so
// it must be 0 to 8.
const TD_MagicSpace::Cell (&TD_MagicSpace::Cells())[9] {
  using M = TD_MagicSpace;
  static constexpr Cell kCells[9] = {
      {&M::cell1, &M::cdEndTime1}, {&M::cell2, &M::cdEndTime2}, {&M::cell3, &M::cdEndTime3},
      {&M::cell4, &M::cdEndTime4}, {&M::cell5, &M::cdEndTime5}, {&M::cell6, &M::cdEndTime6},
      {&M::cell7, &M::cdEndTime7}, {&M::cell8, &M::cdEndTime8}, {&M::cell9, &M::cdEndTime9}};
  return kCells;
}

bool TD_MagicSpace::IsOpen(int index) const {
  return this->*Cells()[index].open == 1;
}
int TD_MagicSpace::EndOfWait(int index) const {
  return this->*Cells()[index].cdEndTime;
}

// Still false in the very second in which the first wait ends, and false without an open cell,
// since no time exceeds the largest int.
bool TD_MagicSpace::GetSpace() const {
  return Get魔力提醒时间() < MainData::ServerTimeInt();
}

int TD_MagicSpace::Get魔力提醒时间() const {
  int first = std::numeric_limits<int>::max();
  for (const Cell& cell : Cells()) {
    if (this->*cell.open == 1) first = std::min(first, this->*cell.cdEndTime);
  }
  return first;
}

std::vector<int> TD_Trade::tradeuIds_Ex() const {
  return SplitInts(tradeuIds, ',');
}

int TD_Trade::Income(int TD_TradeSettings::* base, int TD_TradeNPC::* ratio) const {
  int partner = NPCId - CaravanRules::kFirstKind;
  if (!settings || partner < 0 || partner >= settings->TradeNPC.Count()) {
    ReportMissingRow("TD_Trade.NPCId", NPCId);
    return 0;
  }
  // The percentage is rounded down for one trip before the trips are multiplied: base 150 at 75
  // percent gives 112, and three trips give 336, not 337. A tradeTimes of 0 counts as one trip.
  return std::max(1, tradeTimes) * ((*settings).*base * (*settings->TradeNPC[partner]).*ratio / 100);
}
int TD_Trade::GetTradeAmt() const {
  return Income(&TD_TradeSettings::TradeBaseMoney, &TD_TradeNPC::incomeRatio_money);
}
int TD_Trade::GetTradeReputation() const {
  return Income(&TD_TradeSettings::TradeBaseReputation, &TD_TradeNPC::incomeRatio_rep);
}

Ref<SD_WorshipItems> TD_Worship::LvSeed() const {
  if (const Ref<SD_Worship>& rules = MainData::sd_allseeds()->Worship()) {
    for (const Ref<SD_WorshipItems>& row : rules->Items) {
      if (row->wLevel == wLevel) return row;
    }
  }
  ReportMissingRow("TD_Worship.wLevel", wLevel);
  return New<SD_WorshipItems>();
}

int TD_Worship::get已瞻仰次数() const {
  return vuId.IsEmpty() ? 0 : int(Split(vuId, ',').size());
}

bool TD_MoonCard::Is有效() const {
  int now = MainData::ServerTimeInt();
  return startTime <= now && now < endTime;
}

bool TD_MoonCard::Is今日已领取() const {
  const Ref<TD_MoonCard>& mine = MainData::role->mymcard;
  // Days count from the start of the player's own card if there is one, whichever record is asked.
  // A day and a half after it, the digit at index 1 decides; a day beyond the end of the text
  // counts as not taken.
  int64_t since = int64_t(MainData::ServerTimeInt()) - (mine ? mine->startTime : startTime);
  if (since <= -kDay) return false;
  size_t day = size_t(since / kDay);  // the day before the first counts as the first
  return day < days.size() && days.view()[day] == '1';
}

bool TD_WeekReward::is今日已签() const {
  return startTime + int64_t(days) * kDay >= MainData::ServerTimeInt();
}

}  // namespace game
