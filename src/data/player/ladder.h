// The ranked arena.
#pragma once

#include "core/reflect/base_data.h"
#include "data/rules/ladder.h"

namespace game {

class SD_Ladder;

// The values count from 0 in this order, and a report's `revenged` holds one of them.
enum class TD_LadderReportRevengedEnum { 被进攻, 复仇成功, 被复仇, 复仇失败 };

// Also what a fight brings, and what a VIP level gives.
class TD_Reward : public Base_TickData {
  TYPE(TD_Reward, Base_TickData)
  RECORD_KEY()
  FIELD(cup, int);
  FIELD(Gold, int);
  FIELD(exStone, int);
  FIELD(Orange, int);
  FIELD(monBall, int);
  FIELD(Food, int);
  FIELD(YueLi, int);
  FIELD(pId, int);
  FIELD(pStar, int);
  FIELD(gemId, int);
  FIELD(Diamond, int);
  FIELD(mana, int);
  FIELD(soul, int);
};

// Carries the rewards for both outcomes side by side, so the result of the fight decides which one
// to read.
class TD_LadderReward : public Base_TickData {
  TYPE(TD_LadderReward, Base_TickData)
  RECORD_KEY()
  FIELD(Win, Ref<TD_Reward>);
  FIELD(Loss, Ref<TD_Reward>);
};

class TD_LadderStar : public Base_TickData {
  TYPE(TD_LadderStar, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(sTime, int);
  FIELD(fStar, int);
  FIELD(status, int);
};

class TD_LadderLeagueTime : public Base_TickData {
  TYPE(TD_LadderLeagueTime, Base_TickData)
  RECORD_KEY()
  FIELD(sTime, int);
  FIELD(eTime, int);
};

class TD_Ladder : public Base_TickData {
  TYPE(TD_Ladder, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  // Decides the next grade, while ladderId decides the current one.
  FIELD(cup, int);
  FIELD(ladderId, int);
  FIELD(hasLadderIds, String);
  FIELD(times, int);  // left
  FIELD(resetDateline, int);
  // Raises the day's allowance; AttacksToday has to add it, or bought attacks would make the count
  // too low.
  FIELD(buyTimes, int);
  FIELD(shieldDateline, int);
  FIELD(attackTimes, int);
  FIELD(defenseTimes, int);
  FIELD(cdDateline, int);
  FIELD(lv, int);
  FIELD(ladderStar, Ref<TD_LadderStar>);
  FIELD(myLeagueNo, int);
  FIELD(isEntry, int);
  FIELD(leagueHistory, String);
  FIELD(leagueTime, Ref<TD_LadderLeagueTime>);
  FIELD(leagueATimes, int);
  FIELD(leagueDTimes, int);
  FIELD(status, int);

  // The allowance, base plus bought, less what is left. If kAttacks were 5, with 2 bought and 3
  // left, 4 attacks would have been made.
  int AttacksToday() const { return LadderRules::kAttacks + buyTimes - times; }
  // Reads the player's own ladder record even when called on another one; also none when the
  // player has no record.
  Ref<SD_Ladder> GetCurSeed() const;   // of the player's record; none when the tables lack the grade
  // Reads the cup of this very record, unlike GetCurSeed.
  Ref<SD_Ladder> GetNextSeed() const;  // none at the top
  // The last row of the table, whatever this record holds; none when the table is empty.
  Ref<SD_Ladder> GetChampionSeed() const;
};

// Repeats several fields of TD_Ladder and adds the name and avatar, so a ranking line needs no
// second record.
class TD_LadderRank : public Base_TickData {
  TYPE(TD_LadderRank, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(cup, int);
  FIELD(ladderId, int);
  FIELD(defenseTimes, int);
  FIELD(attackTimes, int);
  FIELD(lv, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(sId, int);
  FIELD(leagueATimes, int);
  FIELD(leagueDTimes, int);
};

// f: the opponent.
class TD_LadderReport : public Base_TickData {
  TYPE(TD_LadderReport, Base_TickData)
  RECORD_KEY()
  FIELD(id, int);
  // The player's side; fCup is the same for the opponent.
  FIELD(myCup, int);
  FIELD(myFMonsters, String);
  FIELD(fuId, int);
  FIELD(fsId, int);
  FIELD(fuName, String);
  FIELD(fuAvatar, String);
  FIELD(win, bool);
  FIELD(cup, int);
  FIELD(dateline, int);
  FIELD(revenged, TD_LadderReportRevengedEnum);
  FIELD(fCup, int);
  // The opponent's counterpart of myFMonsters, also kept as one string.
  FIELD(fFMonsters, String);
};

}  // namespace game
