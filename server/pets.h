// Pets that players win and raise.
#pragma once

#include "server/routes.h"

namespace server {

// For "newPets" of a reply: the pet's record, "isNew" (0 when it is the first of its species) and "deltaNum".
BonDocument WinPet(Request& ask, int pId, int count = 1);

int PetExperience(const World& world, int level);                     // to the next level; 0 at the highest
void CheckPetLevel(Request& ask, const BonDocument& pet, int level);  // refuses one above its owner's
// A better pet earns more, so this comes before it changes.
void SettleHome(Request& ask, const BonDocument& pet);
BonDocument Raised(Request& ask, const BonDocument& pet);  // the reply after a change

}  // namespace server
