/*
 * Reads the upgrade texts of buildings, decides from the player's level and pets whether a
 * building is locked, and tells fences from decorations, which share type 5.
 */
#include "data/seeds/buildings.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Building)
REGISTER_SEED(SD_Crop)
REGISTER_SEED(SD_InitBuildingLimit)
REGISTER_SEED(SD_BuildingLimit)
REGISTER_SEED(SD_ExStone)
REGISTER_SEED(SD_ResidenceTravel)
REGISTER_SEED(SD_ResidenceMove)
REGISTER_SEED(SD_Residence)
REGISTER_SEED(SD_NPC)
REGISTER_SEED(SD_Nation)

bool BuildLevelUpNeed::Construct(const String& text) {
  auto parts = Split(text, ',');
  if (parts.size() < 6) return false;
  auto size = SplitInts(parts[3], '*');
  if (size.size() != 2) return false;
  // Without the size the rest are plain numbers: "5,100,0,3*3,60,10" leaves 5, 100, 0, 60, 10, so
  // values[3] is the cycle and the two missing ones stay 0.
  parts.erase(parts.begin() + 3);
  int values[7] = {};
  for (size_t i = 0; i < parts.size() && i < 7; ++i) {
    auto value = ParseInt(parts[i]);
    if (!value) return false;
    values[i] = *value;
  }
  *this = {values[0], values[1], values[2], {float(size[0]), float(size[1])},
           values[3], values[4], values[5], values[6]};
  return true;
}

bool SD_Building::IsLock() const {
  if (bType == 1) return false;
  const GD_Role& player = *MainData::role;
  if (bType == 2) {
    bool hasRace = false;
    for (auto [id, pet] : player.mypets) hasRace = hasRace || pet->Seed()->pFamilyId == petRace;
    if (!hasRace) return true;
  }
  // A habitat gets here only with a pet of its race owned, and still needs the level.
  return player.level < level;
}

bool SD_Building::Is栅栏() const {
  // A fence names its successor in upLevel2; the highest has none to name, so its id is tested.
  return bType == 5 && (!upLevel2.IsEmpty() || bId == 最高等级栅栏bId);
}
bool SD_Building::Is装饰物() const {
  return bType == 5 && !Is栅栏();
}

}  // namespace game
