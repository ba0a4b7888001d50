#include "data/seeds/time_price.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_TimeFBPrice)

}  // namespace game
