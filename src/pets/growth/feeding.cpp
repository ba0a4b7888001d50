/*
 * Works out how many meals lift a pet to its next level and, from that count, its price and a
 * preview of the result, either allows the step or names what refuses it.
 */
#include "pets/growth/feeding.h"

#include <algorithm>

#include "core/main_data.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"

namespace game {

int ExperienceOfLevel(int level) {
  Ref<SD_PetLevel> row = MainData::sd_allseeds()->petLevel_map().Get(level);
  return row ? row->upLevelExp : 0;
}

float PartOfLevel(int64_t experience, int level) {
  int needed = ExperienceOfLevel(level);
  return needed > 0 ? std::clamp(float(experience) / float(needed), 0.f, 1.f) : 1;
}

int MealsToNextLevel(const TD_Pet& pet) {
  Ref<SD_PetLevel> row = pet.PetLevel();
  if (pet.已满级() || row->feedExp <= 0 || row->upLevelExp <= 0) return 0;
  int missing = row->upLevelExp - pet.pLevelExp;
  // Rounds up: 250 missing at 100 a meal is (250 + 99) / 100 = 3. The minimum of 1 covers a pet
  // whose experience already suffices.
  return std::max(1, (missing + row->feedExp - 1) / row->feedExp);
}

FeedingPreview AfterFeeding(const TD_Pet& pet, int meals) {
  FeedingPreview after;
  pet.Get吸收经验后信息(int64_t(meals) * pet.PetLevel()->feedExp, after.level, after.experience);
  return after;
}

FeedingStep NextFeedingStep(const TD_Pet& pet, int playerLevel, int food) {
  int meals = MealsToNextLevel(pet);
  if (meals == 0) return {0, "Contract.已经达到满级"};
  int64_t price = pet.PetLevel()->feedGoods;
  if (pet.pLevel > playerLevel) return {0, "Pet.怪兽等级不能大于主角等级"};
  // Food that ends before the level is reached counts before the player's level does.
  if (food < (meals - 1) * price) return {0, "Pet.食物不足"};
  // With 3 meals at 10 each, food of 20 to 29 gets past the check above, so the player's level is
  // named here before the shortage is.
  if (AfterFeeding(pet, meals).level > playerLevel) return {0, "Pet.怪兽等级不能大于主角等级"};
  if (food < meals * price) return {0, "Pet.食物不足"};
  return {meals, nullptr};
}

}  // namespace game
