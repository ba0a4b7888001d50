// What feeding, stars and training cost and give, and what a pet earns.
#include <algorithm>

#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/pets.h"
#include "data/seeds/server_config.h"

namespace game {

namespace {

// Experience from this level to the next; 0 where pets stop growing.
int UpLevelExp(int level) {
  // A highest level of 0 or below sets no limit here. The loops that climb levels stop at 0, so a
  // missing row ends the climb too.
  int highest = MainData::sd_allseeds2->petLevelMax;
  if (highest > 0 && level >= highest) return 0;
  Ref<SD_PetLevel> row = MainData::sd_allseeds()->petLevel_map().Get(level);
  return row ? row->upLevelExp : 0;
}

Ref<SD_PetUpStar> StarCost(const TD_Pet& pet) {
  return RowOf(MainData::sd_allseeds()->petUpStar_map(), pet.Seed()->rare, "SD_Pet.rare");
}

}  // namespace

bool TD_Pet::已满级() const {
  return pLevel >= MainData::sd_allseeds2->petLevelMax;
}

void TD_Pet::Get吸收经验后信息(int64_t exp, int& newLevel, int64_t& newLevelExp) const {
  newLevel = pLevel;
  newLevelExp = pLevelExp + exp;
  // Pays for one level at a time and keeps the rest. Level 5 with 80 and 150 more makes 230; needs
  // of 100 and 120 lead to level 7 with 10 left. Where growth stops, the rest stays unspent.
  for (int need; (need = UpLevelExp(newLevel)) > 0 && newLevelExp >= need; ++newLevel) newLevelExp -= need;
}

int TD_Pet::Get吸收经验后等级(int64_t exp) const {
  int level;
  int64_t levelExp;
  Get吸收经验后信息(exp, level, levelExp);
  return level;
}

int TD_Pet::Get喂食后等级() const {
  return Get吸收经验后等级(PetLevel()->feedExp);
}
bool TD_Pet::能被喂食() const {
  // Looks at the level after one feeding, not the present one: a pet that would reach 21 is
  // refused while its owner is at 20.
  return !已满级() && MainData::role->level >= Get喂食后等级();
}

void TD_Pet::吸收经验(int exp, bool& hasLevelup, bool& needEff) {
  pLevelExp += exp;
  for (int need; (need = UpLevelExp(pLevel)) > 0 && pLevelExp >= need; ++pLevel) {
    pLevelExp -= need;
    hasLevelup = needEff = true;
  }
}

void TD_Pet::喂食(bool& hasLevelup, bool& needEff, int count) {
  // feedExp is read before any level rises, so all portions count at the starting level's rate: 3
  // portions of 50 give 150.
  吸收经验(count * PetLevel()->feedExp, hasLevelup, needEff);
}

int TD_Pet::Get升星怪兽花费() const {
  return StarCost(*this)->Get怪兽花费(starLevel);
}
int TD_Pet::Get升星魔晶花费() const {
  return StarCost(*this)->Get魔晶花费(starLevel);
}
bool TD_Pet::is可以升星() const {
  return starLevel < SD_PetUpStar::starLevelMax();
}

int TD_Pet::小时产量() {
  return Seed()->小时产量(pLevel, Star());
}

}  // namespace game
