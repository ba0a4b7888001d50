// What pets and habitats earn, as far as the client can tell; the server settles the real amounts.
#pragma once

#include "data/player/building.h"

namespace game {

class SD_Pet;
class TD_Pet;

struct PetInfoManager {
  // Gold an hour.
  static int getPetSeedOutputMoneyH(const SD_Pet& petSeed, int level, int starLevel);
  static int GetPetOutputMoneyWithStar(const TD_Pet& myPet);
  static int getPetOutputMoneyH(int mypId);  // 0 for no pet of the player
  static int getPetsOutputMoneyH(const List<int>& mypIds);
  static int getBuildMoneyH(const TD_Building& myBuild, const List<int>& mypIds);  // with its decorations

  static int getBuildMoney(const TD_Building& myBuild) { return myBuild.GetBuildMoney(); }  // held now

  static List<int> Workers(const TD_Building& habitat);  // of the shown player's pets
  static int getMypetCount();
  static int getGroupPetTypeCount();  // species
  static int getMyPetCountByPID(int pid);
  static Ref<TD_Pet> getMyPet(int mypid);
  static int GetCountOfSamePetInWorking(int pid);
  static List<int> Get容纳同类型怪兽的巢穴(int pId);
};

}  // namespace game
