// Small state of mini-games, shops and one-off activities.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// One row of TD_ActMine::ranking. RECORD_KEY names no field, though the row has a uId.
class TD_ActMineRanking : public Base_TickData {
  TYPE(TD_ActMineRanking, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(totalStep, int);
  FIELD(sId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(lv, int);
  FIELD(totalTime, int);
  FIELD(rank, int);
};

// Carries figures of its own and the ranking together: its totalStep stands apart from the
// totalStep in each row.
class TD_ActMine : public Base_TickData {
  TYPE(TD_ActMine, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(rTime, int);
  FIELD(isEntry, int);
  FIELD(totalStep, int);
  FIELD(treasures, String);
  FIELD(rTimes, int);
  FIELD(myActNo, int);
  FIELD(ranking, List<Ref<TD_ActMineRanking>>);
};

// Like TD_ActMineRanking, but without totalStep and with lvTime in the place of totalTime.
class TD_ActRushLvRanking : public Base_TickData {
  TYPE(TD_ActRushLvRanking, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(lv, int);
  FIELD(sId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(lvTime, int);
  FIELD(rank, int);
};

// Nothing but the rows: a player's own place has to be looked up among them by uId.
class TD_ActRushLv : public Base_TickData {
  TYPE(TD_ActRushLv, Base_TickData)
  RECORD_KEY()
  FIELD(ranking, List<Ref<TD_ActRushLvRanking>>);
};

class TD_CaiShen : public Base_TickData {
  TYPE(TD_CaiShen, Base_TickData)
  RECORD_KEY()
  FIELD(usedTimes, int);
};

// uId and index form the key together, so one uId can have several rows: 7, 1 and 7, 2 are two
// records.
class TD_CaiShenHistory : public Base_TickData {
  TYPE(TD_CaiShenHistory, Base_TickData)
  RECORD_KEY(uId, index)
  FIELD(uId, int);
  FIELD(index, int);
  FIELD(uName, String);
  FIELD(FBExpend, int);
  FIELD(FBReward, int);
  FIELD(dateline, int);
};

class TD_Gacha : public Base_TickData {
  TYPE(TD_Gacha, Base_TickData)
  RECORD_KEY()
  FIELD(freeTime1, int);
  FIELD(freeTime2, int);
  FIELD(freeTime3, int);
  FIELD(fbCount1, int);
  FIELD(fbCount2, int);
  FIELD(fbCount3, int);
  // One letter apart from freeTime1, and a slip between the two still compiles.
  FIELD(freeTimes1, int);
  FIELD(fbDayRTime, int);
  FIELD(fbDayCount1, int);
  FIELD(fbDayCount3, int);
  FIELD(maxFreeTime1, int);
};

class TD_Furnace : public Base_TickData {
  TYPE(TD_Furnace, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(lastDateline, int);
  FIELD(refTimes, int);
  FIELD(doorId, int);
  FIELD(floorId, int);
  // This and floorIdMax are fields of their own and do not follow by themselves when doorId or
  // floorId changes.
  FIELD(doorIdMax, int);
  FIELD(floorIdMax, int);
};

class TD_Treasure : public Base_TickData {
  TYPE(TD_Treasure, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(enterTimes, int);
  FIELD(enterDateline, int);
  FIELD(file, String);
  FIELD(lastDateline, int);
  FIELD(rewardTimes, int);
  FIELD(speReward, String);
  FIELD(ver, int);
  // A list of numbers, unlike file and speReward, which are held as text.
  FIELD(sweepMapId, List<int>);
};

class TD_Mine : public Base_TickData {
  TYPE(TD_Mine, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(resetMapTimes, int);
  FIELD(resetMapDateline, int);
  FIELD(isDouble, bool);
  FIELD(mineTimes, int);
  FIELD(mineNum, int);
  FIELD(file, String);
  FIELD(speStuff, String);
};

// Has no uId, so the holder must know whose stuff it is.
class RE_MineStuff : public Base_TickData {
  TYPE(RE_MineStuff, Base_TickData)
  RECORD_KEY()
  FIELD(id, int);
  FIELD(num, int);
};

class TD_DragonShop : public Base_TickData {
  TYPE(TD_DragonShop, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(items, String);
  // Text like items, not a list, so the two cannot be compared entry by entry as they stand.
  FIELD(itemsHad, String);
  FIELD(resetDateline, int);
  FIELD(refreshTimes, int);
  FIELD(isNew, int);
};

class TD_DailyShopping : public Base_TickData {
  TYPE(TD_DailyShopping, Base_TickData)
  RECORD_KEY()
  FIELD(shoppingDate, int);
  FIELD(FBAmt, int);
};

class TD_CsFight : public Base_TickData {
  TYPE(TD_CsFight, Base_TickData)
  RECORD_KEY()
  FIELD(times, int);
  FIELD(cdEndTime, int);
  FIELD(lastDay, int);
  FIELD(defTimes, int);
  FIELD(revTimes, int);
  // Stored, not worked out: a change of times leaves it as it was.
  FIELD(leftTimes, int);
};

class TD_CsChat : public Base_TickData {
  TYPE(TD_CsChat, Base_TickData)
  RECORD_KEY()
  FIELD(hornCount, int);
};

}  // namespace game
