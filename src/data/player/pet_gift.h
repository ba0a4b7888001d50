// A pet's talents, and the batch in which raised levels are sent.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_PetGift : public Base_TickData {
  TYPE(TD_PetGift, Base_TickData)
  RECORD_KEY(ResId)
  FIELD(ResId, int);
  FIELD(Level, int);
  FIELD(Color, int);
  FIELD(type, String);  // its key in the pet's map; see TD_Pet::GetGift
};

class RE_PetGift_petGift_Level : public Base_TickData {
  TYPE(RE_PetGift_petGift_Level, Base_TickData)
  RECORD_KEY()
  FIELD(Level, int);
};

class RE_PetGift_petGift : public Base_TickData {
  TYPE(RE_PetGift_petGift, Base_TickData)
  RECORD_KEY()
  FIELD(HP, Ref<RE_PetGift_petGift_Level>);
  FIELD(PG, Ref<RE_PetGift_petGift_Level>);
  FIELD(PF, Ref<RE_PetGift_petGift_Level>);
  FIELD(JG, Ref<RE_PetGift_petGift_Level>);
  FIELD(JF, Ref<RE_PetGift_petGift_Level>);
  FIELD(FG, Ref<RE_PetGift_petGift_Level>);
  FIELD(FF, Ref<RE_PetGift_petGift_Level>);
};

}  // namespace game
