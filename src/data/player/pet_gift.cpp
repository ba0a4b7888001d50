/*
 * Registers the talent records and turns a talent's colour and level into numbers and names. The
 * colour picks the table row; the value is that row's base plus one step for each level above the
 * first, and 0 for an attribute whose key is not the talent's type.
 */
#include "data/player/pet_gift.h"

#include "data/player/rows.h"
#include "data/seeds/talents.h"

namespace game {

REGISTER(TD_PetGift, "kestrin.palu.data.gs.TD_PetGift")
REGISTER(RE_PetGift_petGift_Level, "kestrin.palu.data.gs.RE_PetGift_petGift_Level")
REGISTER(RE_PetGift_petGift, "kestrin.palu.data.gs.RE_PetGift_petGift")

Ref<SD_GiftColor> TD_PetGift::GetRes1() const {
  return RowOf(MainData::sd_allseeds()->giftColor_map(), Color, "TD_PetGift.Color");
}

int TD_PetGift::Value(Attribute attribute) const {
  const AttributeSource& source = SourceOf(attribute);
  if (!source.gift || !(type == source.giftKey)) return 0;
  Ref<SD_GiftColor> row = GetRes1();
  return (*row).*source.gift + (*row).*source.giftAdd * (Level - 1);
}

String TD_PetGift::星级() const {
  return MainData::GetIdentifyName(Color + 50100);
}
String TD_PetGift::下品星级() const {
  // Names of colours need ids in a row: Color 3 asks for 50104 here and for 50103 in 星级.
  return MainData::GetIdentifyName(Color + 50101);
}

}  // namespace game
