// What stands on the player's island, and what is put away.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_Building;

class TD_Building : public Base_TickData {
  TYPE(TD_Building, Base_TickData)
  RECORD_KEY(uId, mybId)
  FIELD(OldBid, int);  // its type before the last change of type; kNoBuilding at first
  FIELD(uId, int);
  FIELD(mybId, int);
  FIELD(bId, int);  // row of the building table; negative while it is being built
  FIELD(bType, int);
  FIELD(bLevel, int);
  FIELD(landId, int);
  FIELD(coordinate, String);  // "x,y" in grid cells
  FIELD(finishDate, int);     // end of the running construction, upgrade or crop
  FIELD(inputcId, int);       // crop in the ground, 0 for none
  FIELD(isConfirm, int);      // 1 once the last construction or upgrade was confirmed
  FIELD(petNum, int);
  FIELD(settlementDate, int);
  FIELD(settlementMoney, int);  // gold in store at settlementDate
  FIELD(usedTimes, int);
  FIELD(exTimes, int);
  FIELD(exOutputMoney, int);   // gold store won by extensions
  FIELD(exCost, int);          // stones for the next extension
  FIELD(tempbuilding, int);    // kNoBuilding marks one that is being created
  FIELD(influenceRatio, int);  // percent, from decorations around it
  FIELD(seed, Ref<SD_Building>);
};

// A building put away.
class TD_BuildingStore : public Base_TickData {
  TYPE(TD_BuildingStore, Base_TickData)
  RECORD_KEY(id)
  FIELD(id, int);
  FIELD(uId, int);
  FIELD(bId, int);
  FIELD(dateline, int);
};

// A habitat and the decorations around it, as the server is told after a move.
class RE_Building : public Base_TickData {
  TYPE(RE_Building, Base_TickData)
  RECORD_KEY()
  FIELD(around, String);
  FIELD(mybId, int);
};

}  // namespace game
