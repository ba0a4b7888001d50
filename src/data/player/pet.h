// One pet that the player owns.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_PetGift;

class TD_Pet : public Base_TickData {
  TYPE(TD_Pet, Base_TickData)
  RECORD_KEY(uId, mypId)
  FIELD(zOnUI, float);  // depth of its row in the habitat panel
  FIELD(uId, int);
  FIELD(mypId, int);  // this pet; pId is its species
  FIELD(pId, int);
  FIELD(pLevel, int);
  FIELD(pLevelExp, int);
  FIELD(dateline, int);
  FIELD(pStatusHabitat, int);
  FIELD(pStatusFormation, int);
  FIELD(pStatusTemp, int);
  FIELD(mybId, int);                             // habitat it lives in
  FIELD(petGift, Map<String, Ref<TD_PetGift>>);  // talents by attribute: "HP", "PG", ...
  FIELD(WuLi, int);                              // trained, like the next two
  FIELD(JueJi, int);
  FIELD(FaShu, int);
  FIELD(Succession, int);  // 1, or the species that received its progress
  FIELD(Inherit, int);     // 1, or the species that it inherited from
  FIELD(starLevel, int);   // from 1; 0 counts as 1
  FIELD(petNum, int);      // spare copies of the species
  FIELD(deltaNum, int);
};

}  // namespace game
