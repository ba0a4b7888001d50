// The price of skipping a waiting time.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// What skipping a waiting time costs: diamonds for each started unit.
class SD_TimeFBPrice : public Base_SeedData {
  TYPE(SD_TimeFBPrice, Base_SeedData)
  FIELD(type, String);  // what waits, such as "build"
  FIELD(FBPrice, int);
  FIELD(timeUnit, int);  // seconds

  // The first row of that type, or none.
  static Ref<SD_TimeFBPrice> GetTimeFBPrice(const String& type);
  // Diamonds for skipping that many seconds; 0 without a rule.
  static int getTimeCost(int seconds, const Ref<SD_TimeFBPrice>& rule);

#define WAITING(type, rule, cost)                                    \
  static Ref<SD_TimeFBPrice> rule() { return GetTimeFBPrice(type); } \
  static int cost(int seconds) { return getTimeCost(seconds, rule()); }

  // For each kind of waiting time, its rule and the diamonds for the seconds that are left.
  WAITING("build", GetLevelRule_建筑, getBuildTimeCost)
  WAITING("feed", GetLevelRule_喂食, getFeedTimeCost)
  WAITING("radar", GetLevelRule_雷达, getRadarTimeCost)
  WAITING("arena", GetLevelRule_竞技场, getArenaTimeCost)
  WAITING("hunt", GetLevelRule_狩猎, getHuntTimeCost)
  WAITING("plant", GetLevelRule_种植, getPlantTimeCost)
  WAITING("trade", GetLevelRule_跑商招回, getTradeTimeCost)
  WAITING("rob", GetLevelRule_抢劫, getRobTimeCost)
  WAITING("escort", GetLevelRule_护送, getEscortTimeCost)
  WAITING("magicspace", GetLevelRule_魔法空间, getMagicSpaceTimeCost)
  WAITING("mine", GetLevelRule_挖矿, getMineTimeCost)
  WAITING("breed", GetLevelRule_孵化, getBreedTimeCost)
  WAITING("treasure", GetLevelRule_藏宝阁, getTreasureTimeCost)
  WAITING("pettrade", GetLevelRule_怪兽商人, getPetmanTimeCost)
#undef WAITING
};

}  // namespace game
