#include "data/seeds/player_level.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_UserUpLevelC1)
REGISTER_SEED(SD_UserUpLevel)
REGISTER_SEED(SD_ManaSetting)
REGISTER_SEED(SD_VipLevel)

}  // namespace game
