#include "data/seeds/talents.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_GiftColor)
REGISTER_SEED(SD_GiftLevel)
REGISTER_SEED(SD_GiftStuff)
REGISTER_SEED(SD_GiftFormula)
REGISTER_SEED(SD_Gift)

}  // namespace game
