#include "data/seeds/vip.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_VipPrivilege)

}  // namespace game
