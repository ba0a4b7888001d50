#include "data/seeds/pets.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_PetFamily)
REGISTER_SEED(SD_Pet)
REGISTER_SEED(SD_PetLevel)
REGISTER_SEED(SD_petEvolution)
REGISTER_SEED(SD_PetUpStar)
REGISTER_SEED(SD_PetUpStarAdd)
REGISTER_SEED(SD_PetMoney)
REGISTER_SEED(SD_Train)
REGISTER_SEED(SD_SuccessionFBSuccession)
REGISTER_SEED(SD_SuccessionSuccession)
REGISTER_SEED(SD_Succession)
REGISTER_SEED(SD_PetDecompose)
REGISTER_SEED(SD_PetKnapsack)
REGISTER_SEED(SD_PetTrade)
REGISTER_SEED(SD_TradePetPrice)

}  // namespace game
