/*
 * Registers the record bases with the object system under the names given here.
 */
#include "core/reflect/base_data.h"

namespace game {

REGISTER(Base_Data, "kestrin.data.Base_Data")
REGISTER(Base_GameData, "kestrin.data.Base_GameData")
REGISTER(Base_TickData, "kestrin.data.Base_TickData")
REGISTER(Base_SeedData, "kestrin.data.Base_SeedData")

}  // namespace game
