/*
 * Estimates the gold pets earn in an hour and answers counting questions by walking the pet
 * records. The income of a habitat is the sum over the given pets, raised by the influenceRatio
 * stored in its record. Workers reads the pets of the role on view, while the other searches use
 * the player's own.
 */
#include "village/buildings/pet_info_manager.h"

#include <set>

#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "village/island/farm_world_view.h"

namespace game {

int PetInfoManager::getPetSeedOutputMoneyH(const SD_Pet& petSeed, int level, int starLevel) {
  return petSeed.小时产量(level, starLevel);
}

int PetInfoManager::GetPetOutputMoneyWithStar(const TD_Pet& myPet) {
  Ref<SD_Pet> seed = myPet.Seed();
  // A pet without a seed row earns 0.
  return seed ? getPetSeedOutputMoneyH(*seed, myPet.pLevel, myPet.starLevel) : 0;
}

int PetInfoManager::getPetOutputMoneyH(int mypId) {
  Ref<TD_Pet> pet = getMyPet(mypId);
  return pet ? pet->小时产量() : 0;
}

int PetInfoManager::getPetsOutputMoneyH(const List<int>& mypIds) {
  int sum = 0;
  for (int id : mypIds) sum += getPetOutputMoneyH(id);
  return sum;
}

int PetInfoManager::getBuildMoneyH(const TD_Building& myBuild, const List<int>& mypIds) {
  int64_t sum = getPetsOutputMoneyH(mypIds);
  // 200 an hour with a ratio of 15 gives 230. The division drops fractions: 50 with 5 gives 52.
  // The sum is 64 bits wide so that the product has room.
  return sum < 1 ? 0 : int(sum + sum * myBuild.influenceRatio / 100);
}

List<int> PetInfoManager::Workers(const TD_Building& habitat) {
  auto workers = List<int>::NewEmpty();
  for (auto [id, pet] : FarmWorldView::curRole()->mypets) {
    if (pet->mybId == habitat.mybId) workers.Add(pet->mypId);
  }
  return workers;
}

int PetInfoManager::getMypetCount() {
  return MainData::role->mypets.Count();
}

int PetInfoManager::getGroupPetTypeCount() {
  // The set keeps each pId once, so three pets of two species give 2.
  std::set<int> species;
  for (auto [id, pet] : MainData::role->mypets) species.insert(pet->pId);
  return int(species.size());
}

int PetInfoManager::getMyPetCountByPID(int pid) {
  int count = 0;
  for (auto [id, pet] : MainData::role->mypets) count += pet->pId == pid;
  return count;
}

Ref<TD_Pet> PetInfoManager::getMyPet(int mypid) {
  for (auto [id, pet] : MainData::role->mypets) {
    // Compares the id in the record and doesn't rely on the map's key.
    if (pet->mypId == mypid) return pet;
  }
  return nullptr;
}

int PetInfoManager::GetCountOfSamePetInWorking(int pid) {
  int count = 0;
  // An mybId of 1 or more means that the pet has a home.
  for (auto [id, pet] : MainData::role->mypets) count += pet->pId == pid && pet->mybId >= 1;
  return count;
}

List<int> PetInfoManager::Get容纳同类型怪兽的巢穴(int pId) {
  auto habitats = List<int>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    // A habitat with several such pets is listed once, in the order it is first met.
    if (pet->pId == pId && pet->mybId > 0 && !habitats.Contains(pet->mybId)) habitats.Add(pet->mybId);
  }
  return habitats;
}

}  // namespace game
