#include "data/seeds/worship.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_WorshipItems)
REGISTER_SEED(SD_Worship)

}  // namespace game
