// A pet's talents: one of each kind; that for attacks is physical or magic by the pet's class.
#include "data/player/pet.h"
#include "data/player/rows.h"
#include "data/rules/pets.h"
#include "data/seeds/pets.h"
#include "data/seeds/talents.h"

namespace game {

namespace {

// Talents share attribute names with the rest of the pet's values, so this mapping decides which
// SourceOf row the methods below read: its giftKey finds the talent and its artifactId names it.
// Only 攻击 depends on the pet; a seed that attacks by magic gets 法术攻击, any other 普通攻击.
Attribute RaisedBy(const TD_Pet& pet, TD_PetGift::GiftType giftType) {
  using enum TD_PetGift::GiftType;
  switch (giftType) {
    case 生命:
      return Attribute::生命;
    case 攻击:
      return pet.Seed()->AttacksByMagic() ? Attribute::法术攻击 : Attribute::普通攻击;
    case 普防:
      return Attribute::普通防御;
    case 绝攻:
      return Attribute::绝技攻击;
    case 绝防:
      return Attribute::绝技防御;
    case 法防:
      return Attribute::法术防御;
  }
  return Attribute::气势;  // raised by no talent
}

}  // namespace

const char* TD_Pet::GerGiftTypeString(GiftType giftType) const {
  return SourceOf(RaisedBy(*this, giftType)).giftKey;
}

// Writes the key into the talent although the method is const, because GetGift升级花费 reads the type
// back from there. Null when the attribute has no key or the pet lacks that talent.
Ref<TD_PetGift> TD_Pet::GetGift(GiftType giftType) const {
  const char* key = GerGiftTypeString(giftType);
  Ref<TD_PetGift> gift = key ? petGift.Get(key) : nullptr;
  if (gift) gift->type = key;
  return gift;
}

String TD_Pet::GetGiftName(GiftType giftType) const {
  return MainData::GetIdentifyName(SourceOf(RaisedBy(*this, giftType)).artifactId);
}

int TD_Pet::GetGift升级花费(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  if (!gift) return 0;
  int price = RowOf(MainData::sd_allseeds()->giftLevel_map(), gift->Level, "TD_PetGift.Level")->price;
  // The row's price is scaled by a percentage; multiplying first keeps the fraction until the
  // division drops it: 250 at 150 percent costs 375.
  return price * PetRules::TalentPrice(gift->type.view()) / 100;
}

int TD_Pet::GetGift效果(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  return gift ? gift->Value(RaisedBy(*this, giftType)) : 0;
}

int TD_Pet::GetGift下级效果(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  if (!gift) return 0;
  // GetGift效果 looks up the same talent object again, so raising its level for a moment previews
  // the next level. The level must be put back before returning, or the pet itself would keep it.
  ++gift->Level;
  int value = GetGift效果(giftType);
  --gift->Level;
  return value;
}

int TD_Pet::GetGift下品效果(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  if (!gift) return 0;
  ++gift->Color;
  int value = GetGift效果(giftType);
  --gift->Color;
  return value;
}

bool TD_Pet::Gift是否能升级(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  return gift && gift->Level < pLevel;
}

int TD_Pet::Gift强化等级(GiftType giftType) const {
  Ref<TD_PetGift> gift = GetGift(giftType);
  if (!gift || gift->Color < 0 || gift->Color > 12) return 0;
  // The table is in the order of colours, so this row is the next colour's.
  const List<Ref<SD_GiftColor>>& colours = MainData::sd_allseeds()->GiftColor();
  return gift->Color < colours.Count() && colours[gift->Color] ? colours[gift->Color]->pLevel : 0;
}

// A needed level of 0 stands for no further colour or no talent, so it has to be ruled out before
// comparing.
bool TD_Pet::Gift是否能强化(GiftType giftType) const {
  int needed = Gift强化等级(giftType);
  return needed > 0 && pLevel >= needed;
}

}  // namespace game
