// Conditions about the player's pets.
#include <algorithm>

#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/pet.h"
#include "data/player/pet_gift.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "tasks/conditions/live.h"

namespace game {

// Static, because live.cpp has a function of the same name in this namespace, and the two would
// clash when linked.
static GD_Role& Me() {
  return *MainData::role;
}

int TaskCondition_Formation::CountAll() const {
  int count = 0;
  for (auto [id, pet] : Me().mypets) count += pet->pStatusFormation != 0;
  return count;
}
String TaskCondition_Formation::GetShowText() {
  // The count is uncapped here: six pets placed for a target of 5 read 6/5.
  return Concat(ConditionText("Task.阵形上场数"), CountAll(), "/", tagetCount);
}

int TaskCondition_Pet::CountAll() const {
  int count = 0;
  for (auto [id, pet] : Me().mypets) {
    // A record counts at least once, even with a petNum of 0 or less. Fitting records with a
    // petNum of 3 and 0 give 4.
    if (amount.Fits(pet->pId, pet->pLevel)) count += std::max(1, pet->petNum);
  }
  return count;
}
String TaskCondition_Pet::Name(const Amount& amount) {
  String name = ConditionName(amount.kind, "Main.怪兽");
  // A level below 1 asks for no level, so the text leaves it out.
  return amount.level < 1 ? String(Concat(name, " ")) : ConditionText("Task.M级N", amount.level, name);
}
String TaskCondition_Pet::GetShowText() {
  return WithCount(Name(amount));
}

int TaskCondition_PetFamily::CountAll() const {
  int count = 0;
  // A pet without a seed has no family to compare and is not counted.
  for (auto [id, pet] : Me().mypets) count += pet->Seed() && pet->Seed()->pFamilyId == petFamilyType;
  return count;
}
String TaskCondition_PetFamily::GetShowText() {
  return WithCount(Concat(ConditionName(petFamilyType, ""), " ", ConditionText("Main.怪兽")));
}

// The species held, and those held once.
int TaskCondition_PetOnce::CountAll() const {
  int count = Me().mypets.Count();
  // Adds only the ids for which the role answers -1; the others would come on top of their records
  // in mypets. With 10 records and the list 3,5,8, of which only 5 gives -1, the result is 11.
  for (int pId : SplitInts(Me().myPetsOnce, ',')) count += Me().getMyPetCountByPID(pId) == -1;
  return count;
}
String TaskCondition_PetOnce::GetShowText() {
  return ConditionText("Task.怪兽图鉴完成MN", GetCount(), tagetCount);
}

// --- talents ---

// Whether enough pets have enough talents that fit; at least one of each.
template <class PetFits, class GiftFits>
static bool HasTalents(const ConditionNumbers& numbers, PetFits petFits, GiftFits giftFits) {
  // Counts down to 0 and ends the search there. With 2 pets and 3 talents asked for, pets with 3,
  // 1 and 4 fitting talents leave 1, 1 and 0 missing.
  int missingPets = std::max(1, numbers.Get(0));
  for (auto [id, pet] : Me().mypets) {
    int talents = 0;
    for (auto [type, gift] : pet->petGift) talents += giftFits(*gift);
    // The countdown must stay the last test, so that only a pet which passed the others lowers it.
    if (petFits(*pet) && talents >= std::max(1, numbers.Get(1)) && --missingPets == 0) return true;
  }
  return false;
}

bool TaskCondition_PetGift::IsDone() {
  // The same number is the lowest level for the pet and for its talents.
  int level = numbers.Get(2);
  return HasTalents(
      numbers, [=](const TD_Pet& pet) { return pet.pLevel >= level; },
      [=](const TD_PetGift& gift) { return gift.Level >= level; });
}

bool TaskCondition_PetGiftColor::IsDone() {
  int colour = numbers.Get(2);
  // A higher colour counts too, unlike the quality of gems, which must match exactly.
  return HasTalents(
      numbers, [](const TD_Pet&) { return true; },
      [=](const TD_PetGift& gift) { return gift.Color >= colour; });
}

// --- stars ---

bool TaskCondition_PetUpStar::GetStarLevel() const {
  for (auto [id, pet] : Me().mypets) {
    // Each pet is measured against its own cost, and the first that can pay settles the answer.
    if ((pId < 1 || pet->pId == pId) && pet->petNum >= pet->Get升星怪兽花费()) return true;
  }
  return false;
}
String TaskCondition_PetUpStar::GetShowText() {
  String name = pId < 1 ? ConditionText("UI.任意一只怪兽") : MainData::GetIdentifyName(pId);
  return Concat(name, ConditionText("UI.升到N星", petUpStarLv));
}

}  // namespace game
