// Gems, the search for them, and the merchant's machine.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Gem : public Base_TickData {
  TYPE(TD_Gem, Base_TickData)
  RECORD_KEY(uId, myGemId)
  FIELD(uId, int);
  FIELD(myGemId, int);
  FIELD(GemId, int);  // kind
  FIELD(exp, int);    // within the level
  FIELD(gLevel, int);
  FIELD(mypId, int);  // pet that wears it, 0 for none
  FIELD(index, int);  // slot on that pet, 0 to 7
};

class TD_GemFind : public Base_TickData {
  TYPE(TD_GemFind, Base_TickData)
  RECORD_KEY()
  FIELD(NPCStatus, String);
  FIELD(exp, int);
  FIELD(GemIds, String);  // found and not yet picked up
  FIELD(times, int);
  FIELD(bLv1, int);
  FIELD(bLv2, int);
};

class TD_GemMachine : public Base_TickData {
  TYPE(TD_GemMachine, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(createDateline, int);
  FIELD(createLevel, int);
  FIELD(resetDateline, int);
  FIELD(drawTimes, int);
  FIELD(gems, String);
  FIELD(drawTotalTimes, int);
};

}  // namespace game
