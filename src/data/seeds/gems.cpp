#include "data/seeds/gems.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_GemItem)
REGISTER_SEED(SD_Gem)
REGISTER_SEED(SD_GemComposeFormula)
REGISTER_SEED(SD_GemCompose)
REGISTER_SEED(SD_GemMachine)

}  // namespace game
