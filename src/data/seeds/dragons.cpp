#include "data/seeds/dragons.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_DragonVenation)
REGISTER_SEED(SD_DragonEvolution)
REGISTER_SEED(SD_DragonClone)
REGISTER_SEED(SD_DragonOther)

}  // namespace game
