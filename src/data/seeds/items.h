// Names of items, currencies and materials by id; the bag; products of the shop.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_Identify : public Base_SeedData {
  TYPE(SD_Identify, Base_SeedData)
  FIELD(id, int);
  FIELD(name, String);
};

class SD_StuffKnapsack : public Base_SeedData {
  TYPE(SD_StuffKnapsack, Base_SeedData)
  FIELD(freeNum, int);
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
  FIELD(FBPriceMax, int);
};

class SD_Product : public Base_SeedData {
  TYPE(SD_Product, Base_SeedData)
  FIELD(bp, String);
  FIELD(bId, String);
  FIELD(id, String);
  FIELD(id_bp, String);
  FIELD(skinId, int);
  FIELD(alias, String);
  FIELD(pLv, String);
  FIELD(price, float);
  FIELD(priceUnit, String);
  FIELD(FBMoney, int);
  FIELD(desc, String);
  FIELD(mFirstExFB, int);
};

}  // namespace game
