// A pet's talents, and the batch in which raised levels are sent.
#pragma once

#include "core/reflect/base_data.h"
#include "data/player/attribute.h"

namespace game {

class TD_PetGift : public Base_TickData {
  TYPE(TD_PetGift, Base_TickData)
  RECORD_KEY(ResId)
  FIELD(ResId, int);
  FIELD(Level, int);
  FIELD(Color, int);
  FIELD(type, String);  // its key in the pet's map; see TD_Pet::GetGift

  enum class GiftType { 生命, 攻击, 普防, 绝攻, 绝防, 法防 };

  Ref<SD_GiftColor> GetRes1() const;
  int Value(Attribute attribute) const;  // 0 but for the one that the talent raises
  ATTRIBUTES
  int 气势() const { return 0; }
  int 先攻() const { return 0; }
  int QiShi() const { return 0; }
  String 星级() const;      // name of its colour
  String 下品星级() const;  // and of the next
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
