// Ways to get pets: catching, fragments, draws, the pet market.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Used below only through Ref, so a declaration is enough here; code that reads the species
// returned by PetSeed needs the full definition.
class SD_Pet;

class SD_PetCatchExp : public Base_SeedData {
  TYPE(SD_PetCatchExp, Base_SeedData)
  FIELD(A, int);
  FIELD(B, int);
  FIELD(C, int);
  FIELD(D, int);
};

class SD_PetCatchRadarRule : public Base_SeedData {
  TYPE(SD_PetCatchRadarRule, Base_SeedData)
  FIELD(radarLevel, int);
  FIELD(userLevel, int);
  FIELD(FBPrice, int);
  FIELD(pNumMin, int);
  FIELD(pNumMax, int);
};

class SD_PetCatch : public Base_SeedData {
  TYPE(SD_PetCatch, Base_SeedData)
  FIELD(TimeMax, int);
  FIELD(Time, int);
  FIELD(Exp, Ref<SD_PetCatchExp>);
  // A list, not a map by radar level: to find the rule for a level, compare the radarLevel of the
  // rows.
  FIELD(radarRule, List<Ref<SD_PetCatchRadarRule>>);
};

class SD_CatchCat : public Base_SeedData {
  TYPE(SD_CatchCat, Base_SeedData)
  FIELD(stage, int);
  FIELD(buyTimesPrice, int);
};

class SD_MonBall : public Base_SeedData {
  TYPE(SD_MonBall, Base_SeedData)
  FIELD(num, int);
  FIELD(FBPrice, int);
};

// Fragments of one species.
class SD_PetFragment : public Base_SeedData {
  TYPE(SD_PetFragment, Base_SeedData)
  FIELD(psId, int);
  FIELD(exchangeNum, int);  // for one exchange
  // With exchangeNum 50 and minNum 20, a player who owns 30 may have the other 20 filled, while
  // one who owns 19 may not.
  FIELD(minNum, int);       // own ones needed before universal fragments or diamonds fill the rest
  FIELD(exchangepId, int);  // the species given
  // PetSeed does not use this text, so it can differ from the name of the species that exchangepId
  // leads to.
  FIELD(exchangepName, String);
  FIELD(takeType, int);
  FIELD(starLevel, int);
  FIELD(buyType, int);  // above 0: missing ones can be bought
  FIELD(psPrice, int);

  Ref<SD_Pet> PetSeed() const;
};

class SD_GachaCost : public Base_SeedData {
  TYPE(SD_GachaCost, Base_SeedData)
  FIELD(Diamond, int);
  FIELD(reputation, int);
};

class SD_Gacha : public Base_SeedData {
  TYPE(SD_Gacha, Base_SeedData)
  FIELD(Cost, Ref<SD_GachaCost>);
  FIELD(firstDesc, String);
  FIELD(desc, String);
  FIELD(name, String);
};

class SD_PetHunter : public Base_SeedData {
  TYPE(SD_PetHunter, Base_SeedData)
  FIELD(Fragment, List<Ref<SD_PetFragment>>);
  // Draws are found by their key; a row does not carry its own number.
  FIELD(Gacha, Map<int, Ref<SD_Gacha>>);
};

// There are prices for cells 3 to 6 and none for lower ones. A seventh priced cell needs a new
// field here, whatever cellMax says.
class SD_PetExchange_CellPrice : public Base_SeedData {
  TYPE(SD_PetExchange_CellPrice, Base_SeedData)
  FIELD(cell3, int);
  FIELD(cell4, int);
  FIELD(cell5, int);
  FIELD(cell6, int);
};

// A row has no id of its own; rare and age together tell which pets it is for, so a search has to
// compare both.
class SD_PetExchange_PetPrice : public Base_SeedData {
  TYPE(SD_PetExchange_PetPrice, Base_SeedData)
  FIELD(rare, int);
  FIELD(age, int);
  FIELD(priceMin, int);
};

class SD_PetExchange : public Base_SeedData {
  TYPE(SD_PetExchange, Base_SeedData)
  FIELD(commission, int);
  FIELD(cellMax, int);
  FIELD(rCycle, int);
  FIELD(sellCycle, int);
  FIELD(cellPrice, Ref<SD_PetExchange_CellPrice>);
  FIELD(petPrice, List<Ref<SD_PetExchange_PetPrice>>);
  // An int, so test it as a number; SD_Pet's isOnline, by contrast, is a bool.
  FIELD(isOpen, int);
};

class SD_CouplePet : public Base_SeedData {
  TYPE(SD_CouplePet, Base_SeedData)
  FIELD(Id, int);
  FIELD(reqLv, int);
};

}  // namespace game
