// Progress through the dungeons, the dungeon event, and what one fight brought.
#pragma once

#include <optional>
#include <vector>

#include "core/reflect/base_data.h"
#include "data/seeds/dungeons.h"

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

  bool IsValid() const;                              // it runs now
  const std::vector<SD_DunDrop>& DropDatas() const;  // read once

 private:
  mutable std::optional<std::vector<SD_DunDrop>> drops_;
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

  String GetText() const;
  String GetTextSimple(bool showMoJing) const;  // one line, with what raised the experience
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

  bool Is试炼通关() const { return DunId > 49009; }
};

}  // namespace game
