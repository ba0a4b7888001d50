// What a reply says that the player has just got.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class LadderStarRewardPetData : public Base_TickData {
  TYPE(LadderStarRewardPetData, Base_TickData)
  RECORD_KEY()
  FIELD(petNum, int);
  FIELD(mypId, int);
  FIELD(pId, int);
  FIELD(isNew, int);  // 0: the first one of its species
  FIELD(deltaNum, int);
};

class PetFragmentData : public Base_TickData {
  TYPE(PetFragmentData, Base_TickData)
  RECORD_KEY()
  FIELD(psId, int);
  FIELD(psNum, int);
  FIELD(deltaNum, int);
};

}  // namespace game
