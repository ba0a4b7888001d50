/*
 * Registers the row types for item names, the bag and shop products.
 */
#include "data/seeds/items.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Identify)
REGISTER_SEED(SD_StuffKnapsack)
REGISTER_SEED(SD_Product)

}  // namespace game
