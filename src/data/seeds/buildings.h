// Buildings of the village, crops, and how many of each a player may have.
#pragma once

#include "core/reflect/base_data.h"
#include "engine/geometry.h"

namespace game {

// One step of a building's level, and what the building is at the level reached.
struct BuildLevelUpNeed {
  int needPlayerLevel = 0;
  int needMoney = 0;
  int needFBMoney = 0;
  Vec2 needSize;  // in cells
  int cycle = 0;  // seconds
  int experience = 0;
  int moneyBox = 0;
  int petNumMax = 0;

  // "player level,gold,diamonds,3*3,cycle,experience,gold cap,pets"; the last two may be missing.
  // False, and nothing changed, when the text cannot be read.
  bool Construct(const String& text);
};

class SD_Building : public Base_SeedData {
  TYPE(SD_Building, Base_SeedData)
  FIELD(bId, int);
  FIELD(bDesc, String);
  FIELD(bSkinId, String);
  FIELD(bType, int);  // 1 always open, 2 habitat, 4 farm, 5 fence or decoration
  FIELD(experience, int);
  FIELD(growthCycle, int);
  FIELD(initLevel, int);
  FIELD(maxLevel, int);
  FIELD(level, int);       // player level needed
  FIELD(cellNum, String);  // size in cells, "3*3"
  FIELD(price, int);
  FIELD(FBPrice, int);
  FIELD(outputMoneyFull, int);
  FIELD(isOnline, bool);
  FIELD(influenceRatio, int);
  FIELD(petRace, int);  // the race that a habitat is for
  FIELD(petMaxNum, int);
  FIELD(upLevel2, String);
  FIELD(upLevel3, String);
  FIELD(upLevel4, String);
  FIELD(upLevel5, String);
  FIELD(upLevel6, String);  // see BuildLevelUpNeed; of a fence, the next building's id
  FIELD(isStore, bool);

  static constexpr int 最高等级栅栏bId = 5066;
  bool IsLock() const;
  bool Is栅栏() const;
  bool Is装饰物() const;
};

class SD_Crop : public Base_SeedData {
  TYPE(SD_Crop, Base_SeedData)
  FIELD(cId, int);
  FIELD(experience, int);
  FIELD(growthCycle, int);
  FIELD(level, int);
  FIELD(outputGoods, String);
  FIELD(price, int);
  FIELD(FBPrice, int);
  FIELD(isOnline, bool);
};

class SD_InitBuildingLimit : public Base_SeedData {
  TYPE(SD_InitBuildingLimit, Base_SeedData)
  FIELD(type, int);
  FIELD(eachNum, int);
  FIELD(totalNum, int);
};

// One more for every levelStep levels of the player, up to levelMax.
class SD_BuildingLimit : public Base_SeedData {
  TYPE(SD_BuildingLimit, Base_SeedData)
  FIELD(levelStep, int);
  FIELD(bType, int);
  FIELD(addEachNum, int);
  FIELD(addTotalNum, int);
  FIELD(levelMax, int);
};

class SD_ExStone : public Base_SeedData {
  TYPE(SD_ExStone, Base_SeedData)
  FIELD(outputAdd, int);
  FIELD(FBMoney, int);
};

class SD_ResidenceTravel : public Base_SeedData {
  TYPE(SD_ResidenceTravel, Base_SeedData)
  FIELD(FBPricePKM, int);
  FIELD(duration, int);
};

class SD_ResidenceMove : public Base_SeedData {
  TYPE(SD_ResidenceMove, Base_SeedData)
  FIELD(FBPricePKM, int);
  FIELD(CDTime, int);
};

class SD_Residence : public Base_SeedData {
  TYPE(SD_Residence, Base_SeedData)
  FIELD(Travel, Ref<SD_ResidenceTravel>);
  FIELD(Move, Ref<SD_ResidenceMove>);
};

class SD_NPC : public Base_SeedData {
  TYPE(SD_NPC, Base_SeedData)
  FIELD(npcId, int);
  FIELD(npcGander, String);
  FIELD(npcPlace, int);
};

class SD_Nation : public Base_SeedData {
  TYPE(SD_Nation, Base_SeedData)
  FIELD(nationId, int);
  FIELD(nation, String);
  FIELD(nationName, String);
};

}  // namespace game
