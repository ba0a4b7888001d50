// The hatchery and the meditation house.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Breed : public Base_TickData {
  TYPE(TD_Breed, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(cell1, int);  // 0 while locked
  FIELD(cdEndTime1, int);
  FIELD(status1, int);  // 0 no egg, 1 egg, 2 egg seen
  FIELD(pId1, int);
  FIELD(luckNum1, int);
  FIELD(pIdParent1, int);
  FIELD(cell2, int);
  FIELD(cdEndTime2, int);
  FIELD(status2, int);
  FIELD(pId2, int);
  FIELD(luckNum2, int);
  FIELD(pIdParent2, int);
  FIELD(cell3, int);
  FIELD(cdEndTime3, int);
  FIELD(status3, int);
  FIELD(pId3, int);
  FIELD(luckNum3, int);
  FIELD(pIdParent3, int);
  FIELD(cell4, int);
  FIELD(cdEndTime4, int);
  FIELD(status4, int);
  FIELD(pId4, int);
  FIELD(luckNum4, int);
  FIELD(pIdParent4, int);
  FIELD(breed, String);  // offspring found so far, as JSON
  FIELD(breedGold, String);
  FIELD(bLv, int);
  FIELD(breedTimes, int);
};

class TD_Meditation : public Base_TickData {
  TYPE(TD_Meditation, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(lastDateline, int);
  FIELD(meditationTimes, int);
  FIELD(changeTimes, int);
  FIELD(file, String);  // the beads on the table: faces 0 to 5, separated by "|"
};

}  // namespace game
