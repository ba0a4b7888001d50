// Progress through the dungeons, the dungeon event, and what one fight brought.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_DungeonScore : public Base_TickData {
  TYPE(TD_DungeonScore, Base_TickData)
  RECORD_KEY(DunId)
  FIELD(DunId, int);
  FIELD(score, int);
};

class TD_DungeonActivity : public Base_TickData {
  TYPE(TD_DungeonActivity, Base_TickData)
  RECORD_KEY()
  FIELD(startTime, int);
  FIELD(endTime, int);
  FIELD(Drops, String);  // extra drops, as in the dungeon rows
  FIELD(ExpAddRate, int);
  FIELD(YueLiAddRate, int);
  FIELD(MoneyAddRate, int);
};

// Best scores, and three-star rewards taken, by difficulty.
class TD_Dungeon : public Base_TickData {
  TYPE(TD_Dungeon, Base_TickData)
  RECORD_KEY()
  FIELD(Dun, Map<int, Ref<TD_DungeonScore>>);
  FIELD(star3Reward, List<int>);
  FIELD(Dun1, Map<int, Ref<TD_DungeonScore>>);
  FIELD(star3Reward1, List<int>);
  FIELD(Dun2, Map<int, Ref<TD_DungeonScore>>);
  FIELD(star3Reward2, List<int>);
  FIELD(Activity, Ref<TD_DungeonActivity>);
};

class TD_DunFightRecord : public Base_TickData {
  TYPE(TD_DunFightRecord, Base_TickData)
  RECORD_KEY()
  FIELD(exp, int);
  FIELD(isWS, bool);  // with the beast god's blessing
  FIELD(Amt, int);    // gold
  FIELD(YueLi, int);
  FIELD(giftStuff, Map<int, int>);
  FIELD(actExp, int);
  FIELD(Food, int);
};

// The sky trial.
class TD_Gate : public Base_TickData {
  TYPE(TD_Gate, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(times, int);
  FIELD(resetDateline, int);
  FIELD(DunId, int);
  FIELD(isNew, int);
};

}  // namespace game
