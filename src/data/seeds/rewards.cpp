#include "data/seeds/rewards.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Reward)
REGISTER_SEED(SD_LoginReward)

}  // namespace game
