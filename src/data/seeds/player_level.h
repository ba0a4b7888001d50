// What the player's level and VIP level bring.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_UserUpLevelC1 : public Base_SeedData {
  TYPE(SD_UserUpLevelC1, Base_SeedData)
  FIELD(levelStart, int);
  FIELD(levelEnd, int);
  FIELD(value, int);
};

// The experience curve: level ^ B × C1 + D.
class SD_UserUpLevel : public Base_SeedData {
  TYPE(SD_UserUpLevel, Base_SeedData)
  FIELD(B, int);
  FIELD(C, int);
  FIELD(C1, List<Ref<SD_UserUpLevelC1>>);
  FIELD(D, int);

  int getParamC(int level) const;         // -1 outside every range
  int getNewUpLevelExp(int level) const;  // from this level to the next
};

// Times of the day at which the player may collect stamina.
class SD_ManaSetting : public Base_SeedData {
  TYPE(SD_ManaSetting, Base_SeedData)
  FIELD(下次兑奖时间, int);
  FIELD(spaceTime, int);
  FIELD(addNum, int);
  FIELD(receiveTime, List<int>);  // seconds into a UTC day, ascending
  FIELD(receiveTime1, List<int>);
  FIELD(receiveNum, int);

  bool Has体力奖励();
};

class SD_VipLevel : public Base_SeedData {
  TYPE(SD_VipLevel, Base_SeedData)
  FIELD(BuyFBMoney, int);
  FIELD(desc, String);
};

}  // namespace game
