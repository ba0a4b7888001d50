// Talents of pets: their colours, levels and materials.
#pragma once

#include <vector>

#include "core/reflect/base_data.h"

namespace game {

// What a talent of this colour gives at level 1, and for each level above.
class SD_GiftColor : public Base_SeedData {
  TYPE(SD_GiftColor, Base_SeedData)
  FIELD(Color, int);
  FIELD(pLevel, int);
  FIELD(HP, int);
  FIELD(HPAdd, int);
  FIELD(PG, int);
  FIELD(PGAdd, int);
  FIELD(PF, int);
  FIELD(PFAdd, int);
  FIELD(FG, int);
  FIELD(FGAdd, int);
  FIELD(FF, int);
  FIELD(FFAdd, int);
  FIELD(JG, int);
  FIELD(JGAdd, int);
  FIELD(JF, int);
  FIELD(JFAdd, int);
};

class SD_GiftLevel : public Base_SeedData {
  TYPE(SD_GiftLevel, Base_SeedData)
  FIELD(gLevel, int);
  FIELD(price, int);
};

class SD_GiftStuff : public Base_SeedData {
  TYPE(SD_GiftStuff, Base_SeedData)
  FIELD(giftStuffId, int);
  FIELD(price, int);
  FIELD(desc, String);
};

// What raising a talent to a colour needs, by attribute: "1500;2001|3" is 1500 crystals and 3 of 2001.
class SD_GiftFormula : public Base_SeedData {
  TYPE(SD_GiftFormula, Base_SeedData)
  FIELD(giftFormulaId, int);
  FIELD(color, int);  // the colour reached
  FIELD(level, int);
  FIELD(PF, String);
  FIELD(PG, String);
  FIELD(FG, String);
  FIELD(FF, String);
  FIELD(JG, String);
  FIELD(JF, String);
  FIELD(HP, String);

  struct StuffInfo {
    int id = 0;
    int count = 0;
  };
  struct GiftEvolutionNeedInfo {
    int 魔晶 = 0;
    std::vector<StuffInfo> 材料;
  };
  GiftEvolutionNeedInfo GetStuffs(const String& giftType) const;  // "HP", "pg", …
};

class SD_Gift : public Base_SeedData {
  TYPE(SD_Gift, Base_SeedData)
  FIELD(StuffFBPrice, int);
  FIELD(YueLiFBPrice, int);
  FIELD(Formula, List<Ref<SD_GiftFormula>>);
};

// Item ids of the materials, one for each attribute; also the ids of the attributes' names.
struct SD_GiftConst {
  static constexpr int 普通攻击 = 50051;
  static constexpr int 普通防御 = 50052;
  static constexpr int 法术攻击 = 50053;
  static constexpr int 法术防御 = 50054;
  static constexpr int 绝技攻击 = 50055;
  static constexpr int 绝技防御 = 50056;
  static constexpr int 生命值 = 50057;
};

}  // namespace game
