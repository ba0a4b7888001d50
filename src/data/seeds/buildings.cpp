#include "data/seeds/buildings.h"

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

}  // namespace game
