/*
 * Registers the types of the feeding screens; their methods are inline.
 */
#include "ui/pets/strengthen.h"

#include "data/player/pet.h"

namespace game {

REGISTER(StrengthenItem, "StrengthenItem")
REGISTER(StrengthenListItem, "StrengthenListItem")
REGISTER(MonsterDetails, "MonsterDetails")

}  // namespace game
