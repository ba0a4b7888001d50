/*
 * Registers the row types for catching, drawing, exchanging and pairing pets, and links fragments
 * to the species they give. That link is looked up in the pet table on each call, so the seeds
 * must be loaded first.
 */
#include "data/seeds/pet_hunt.h"

#include "core/main_data.h"
#include "data/player/rows.h"
#include "data/seeds/pets.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_PetCatchExp)
REGISTER_SEED(SD_PetCatchRadarRule)
REGISTER_SEED(SD_PetCatch)
REGISTER_SEED(SD_CatchCat)
REGISTER_SEED(SD_MonBall)
REGISTER_SEED(SD_PetFragment)
REGISTER_SEED(SD_GachaCost)
REGISTER_SEED(SD_Gacha)
REGISTER_SEED(SD_PetHunter)
REGISTER_SEED(SD_PetExchange_CellPrice)
REGISTER_SEED(SD_PetExchange_PetPrice)
REGISTER_SEED(SD_PetExchange)
REGISTER_SEED(SD_CouplePet)

Ref<SD_Pet> SD_PetFragment::PetSeed() const {
  return RowOf(MainData::sd_allseeds()->pet_map(), exchangepId, "petFragment.exchangepId");
}

}  // namespace game
