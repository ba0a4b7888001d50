// Dragons: the nodes of their veins, and their evolution.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Pet;

// What a vein node gives to one dragon: "PF:12" or "BeiDong:2:3".
class DragonVenationSeedAdd : public Object {
  TYPE(DragonVenationSeedAdd, Object)
  DragonVenationSeedAdd() = default;
  DragonVenationSeedAdd(const String& text, Ref<TD_Pet> dragon) { LoadSeed(text, std::move(dragon)); }
  FIELD(key, String);
  FIELD(value1, int);
  FIELD(value2, int);
  FIELD(pet, Ref<TD_Pet>);

  void LoadSeed(const String& text, Ref<TD_Pet> dragon);
  String GetText() const;
};

// A node of the vein map.
class SD_DragonVenation : public Base_SeedData {
  TYPE(SD_DragonVenation, Base_SeedData)
  FIELD(vId, int);
  FIELD(lxdNum, int);       // dragon-blood pills
  FIELD(Gold, int);         // in units of 10000
  FIELD(venationNum, int);  // bloodline items of the species
  FIELD(z1, String);
  FIELD(z2, String);
  FIELD(z3, String);
  FIELD(z4, String);
  FIELD(z5, String);
  FIELD(z6, String);  // what it gives to a dragon of class 1 to 6

  Ref<DragonVenationSeedAdd> Get职业对应的增值对像(int zId, const Ref<TD_Pet>& pet) const;
  bool Is技能(int zId, const Ref<TD_Pet>& pet) const;
  bool Is有足够有龙血丹() const;
  bool Is有足够的金币() const;
  bool Is有足够的龙血脉(const Ref<TD_Pet>& pet) const;
  String GetText(int buttonState, const Ref<TD_Pet>& pet) const;
  String GetTextEx(int zId, const Ref<TD_Pet>& pet) const;
};

// What a dragon needs for its next stage.
class SD_DragonEvolution : public Base_SeedData {
  TYPE(SD_DragonEvolution, Base_SeedData)
  FIELD(pId, int);
  FIELD(pLv, int);  // pet level
  FIELD(lxdNum, int);
  FIELD(venationNum, int);
  FIELD(Gold, int);  // in units of 10000

  bool Is不是最高级(const Ref<TD_Pet>& petInfo) const;
  bool Is有足够等级(const Ref<TD_Pet>& petInfo) const;
  int GetGiftCount(int giftId) const;
  bool Is有足够有龙血丹() const;
  bool Is有足够的金币() const;
  bool Is有足够的龙血脉(const Ref<TD_Pet>& petInfo) const;
  bool IsActivated(const Ref<TD_Pet>& petInfo) const;
};

class SD_DragonClone : public Base_SeedData {
  TYPE(SD_DragonClone, Base_SeedData)
  FIELD(pId, int);
  FIELD(formula, String);
  FIELD(rate, int);
};

class SD_DragonOther : public Base_SeedData {
  TYPE(SD_DragonOther, Base_SeedData)
  FIELD(ShopCeil, int);
  FIELD(ShopRefreshFB, int);
  FIELD(ShopRefreshAddFB, int);
};

}  // namespace game
