/*
 * Works out how orange species evolve, what a pet earns per hour, what stars cost and how long the
 * trade cooldown lasts. Species with the same pBase form an evolution line ordered by age, and the
 * evolution methods search the whole pet table for it, so avoid calling them in tight loops. Costs
 * come from the row for the stage being left, and player state such as the tower unlock and
 * cooldown from MainData::role.
 */
#include "data/seeds/pets.h"

#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_PetFamily)
REGISTER_SEED(SD_Pet)
REGISTER_SEED(SD_PetLevel)
REGISTER_SEED(SD_petEvolution)
REGISTER_SEED(SD_PetUpStar)
REGISTER_SEED(SD_PetUpStarAdd)
REGISTER_SEED(SD_PetMoney)
REGISTER_SEED(SD_Train)
REGISTER_SEED(SD_SuccessionFBSuccession)
REGISTER_SEED(SD_SuccessionSuccession)
REGISTER_SEED(SD_Succession)
REGISTER_SEED(SD_PetDecompose)
REGISTER_SEED(SD_PetKnapsack)
REGISTER_SEED(SD_PetTrade)
REGISTER_SEED(SD_TradePetPrice)

String SD_Pet::Name() const {
  return MainData::GetIdentifyName(pId);
}

bool SD_Pet::AttacksByMagic() const {
  return ZhiYeId == SD_ZhiYe::Zhiye_术士 || ZhiYeId == SD_ZhiYe::Zhiye_幻兽;
}

// Takes the nearest higher age, so gaps in a line are allowed: with ages 1, 2 and 4, age 2 leads
// to 4. Gives null for the last stage and for species that are not orange.
Ref<SD_Pet> SD_Pet::is橙怪进化后种子() const {
  Ref<SD_Pet> next;
  if (!is橙怪()) return next;
  for (const Ref<SD_Pet>& row : MainData::sd_allseeds()->pet()) {
    if (row->pBase == pBase && row->age > age && (!next || row->age < next->age)) next = row;
  }
  return next;
}

// Includes this species itself. Sorted because the table order need not follow age; empty, not
// null, when the species is not orange.
List<Ref<SD_Pet>> SD_Pet::is橙怪进化列表() const {
  auto line = List<Ref<SD_Pet>>::NewEmpty();
  if (!is橙怪()) return line;
  for (const Ref<SD_Pet>& row : MainData::sd_allseeds()->pet()) {
    if (row->pBase == pBase) line.Add(row);
  }
  line.Sort([](const Ref<SD_Pet>& a, const Ref<SD_Pet>& b) { return a->age < b->age; });
  return line;
}

// Needs both the unlocked tower and a next stage, so the last stage of a line is refused.
bool SD_Pet::is橙怪可进化() const {
  return MainData::role->Enable()->进阶塔()->Enabled() && is橙怪进化后种子();
}

// The key is the age being left: the step from 1 to 2 reads row 1. The callers use the result
// without a null check.
static Ref<SD_petEvolution> EvolutionFrom(int age) {
  return RowOf(MainData::sd_allseeds()->petEvolution(), age, "petEvolution");
}
int SD_Pet::is橙怪进化星级要求() const {
  return EvolutionFrom(age)->starLv;
}
int SD_Pet::is橙怪进化金币花费() const {
  // Computed as int, so Gold can be at most 214748 before the product no longer fits.
  return EvolutionFrom(age)->Gold * 10000;
}
int SD_Pet::is橙怪进化魔晶花费() const {
  return EvolutionFrom(age)->YueLi;
}
bool SD_Pet::is橙怪满足星级进化条件(int starLv) const {
  return is橙怪可进化() && starLv >= is橙怪进化星级要求();
}

int SD_Pet::小时产量(int level, int starLevel) const {
  const Ref<SD_PetMoney>& rule = MainData::sd_allseeds()->PetMoney();
  if (!rule) {
    // Without the table the base income is returned, with neither the level nor the star bonus.
    ReportOnce("table PetMoney is missing");
    return outputMoneyH;
  }
  // The level raises the base by a percentage and the star adds a flat amount. With base 200,
  // level 10 and X 5 this is 200 * 150 / 100 = 300, plus the star's gold. Dividing last keeps the
  // fraction until the end, where it is dropped.
  return outputMoneyH * (level * rule->X + 100) / 100 + rule->Get星级产量比例(starLevel);
}

int SD_PetMoney::Get星级产量比例(int startLevel) const {
  return RowOf(MainData::sd_allseeds()->petUpStarAdd(), startLevel, "petUpStarAdd")->money;
}

// Entry starLv - 1, so 3 reads star3, and the array must stay in star order. The top star, 9, also
// gives 0, so 0 does not mean a free step.
int SD_PetUpStar::Get怪兽花费(int starLv) const {
  const int costs[] = {star1, star2, star3, star4, star5, star6, star7, star8};
  return starLv >= 1 && starLv <= 8 ? costs[starLv - 1] : 0;
}
int SD_PetUpStar::Get魔晶花费(int starLv) const {
  const int costs[] = {YueLi1, YueLi2, YueLi3, YueLi4, YueLi5, YueLi6, YueLi7, YueLi8};
  return starLv >= 1 && starLv <= 8 ? costs[starLv - 1] : 0;
}

// Both times are in seconds: a deadline of 1000 at server time 940 leaves 60, and at 1010 gives
// -10. Compare with 0 before showing it.
int SD_PetTrade::Get冷确倒计时() const {
  return MainData::role->tradePetDateline - MainData::ServerTimeInt();
}

}  // namespace game
