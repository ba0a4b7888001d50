// Gems, their composition and the gem machine.
#pragma once

#include <utility>

#include "core/reflect/base_data.h"

namespace game {

class TD_Gem;

// What a gem gives at level 1, and for each level above.
class SD_GemItem : public Base_SeedData {
  TYPE(SD_GemItem, Base_SeedData)
  FIELD(GemId, int);
  FIELD(Quality, int);
  FIELD(MingGeType, String);
  FIELD(RequiredLevel, int);
  FIELD(PG, int);
  FIELD(PGAdd, int);
  FIELD(JG, int);
  FIELD(JGAdd, int);
  FIELD(FG, int);
  FIELD(FGAdd, int);
  FIELD(HP, int);
  FIELD(HPAdd, int);
  FIELD(PF, int);
  FIELD(PFAdd, int);
  FIELD(JF, int);
  FIELD(JFAdd, int);
  FIELD(FF, int);
  FIELD(FFAdd, int);
  FIELD(QiShi, int);
  FIELD(QiShiAdd, int);
  FIELD(GeDang, int);
  FIELD(GeDangAdd, int);
  FIELD(MingZhong, int);
  FIELD(MingZhongAdd, int);
  FIELD(ShanBi, int);
  FIELD(ShanBiAdd, int);
  FIELD(BaoJi, int);
  FIELD(BaoJiAdd, int);
  FIELD(PoJi, int);
  FIELD(PoJiAdd, int);
  FIELD(RenXing, int);
  FIELD(RenXingAdd, int);
  FIELD(BiSha, int);
  FIELD(BiShaAdd, int);
};

// MaxNum is the room in the gem bag.
class SD_Gem : public Base_SeedData {
  TYPE(SD_Gem, Base_SeedData)
  FIELD(MaxNum, int);
  FIELD(expUpLv, Map<int, List<int>>);
  FIELD(Item, List<Ref<SD_GemItem>>);
};

class SD_GemComposeFormula : public Base_SeedData {
  TYPE(SD_GemComposeFormula, Base_SeedData)
  FIELD(isSelected, bool);
  FIELD(GemId, int);  // the gem made
  FIELD(reqLv, int);
  FIELD(formula, String);  // ingredients, "gem id,count|…"

  Ref<TD_Gem> Gem() const;
  // The ingredient at an index; none and 0 past the last.
  std::pair<Ref<TD_Gem>, int> Get素材(int index) const;
};

class SD_GemCompose : public Base_SeedData {
  TYPE(SD_GemCompose, Base_SeedData)
  FIELD(formulas, List<Ref<SD_GemComposeFormula>>);
};

class SD_GemMachine : public Base_SeedData {
  TYPE(SD_GemMachine, Base_SeedData)
  FIELD(Level, int);
  FIELD(LevelEnd, int);
  FIELD(FBPrice, int);
  FIELD(Day, int);
  FIELD(Times, int);
  FIELD(Gems, String);
  FIELD(Desc, String);
};

}  // namespace game
