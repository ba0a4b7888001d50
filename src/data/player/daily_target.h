// What the player did today, as the server counts it.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_DailyTarget : public Base_TickData {
  TYPE(TD_DailyTarget, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(dateline, int);
  FIELD(rewardProgress, int);  // points of the last reward taken
  FIELD(collMoney, int);
  FIELD(collGoods, int);
  FIELD(feedPet, int);
  FIELD(upPetGift, int);
  FIELD(gem, int);
  FIELD(train, int);
  FIELD(dungeon, int);
  FIELD(dungeonHigh, int);
  FIELD(dungeonLegend, int);
  FIELD(arena, int);
  FIELD(catchPet, int);
  FIELD(sendTrade, int);
  FIELD(acceptTrade, int);
  FIELD(manaFree, int);
  FIELD(upTech, int);
  FIELD(worship, int);
  FIELD(lookup, int);
  FIELD(magicspace, int);
  FIELD(escort, int);
  FIELD(intercept, int);
  FIELD(furnace, int);
  FIELD(mine, int);
  FIELD(goldTrade, int);
  FIELD(manaTrade, int);
  FIELD(mcard, int);
  FIELD(breedPet, int);
};

}  // namespace game
