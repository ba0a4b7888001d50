// Pets that players win and raise.
#pragma once

#include "server/call.h"

namespace server {

// For "newPets" of a reply: the pet's record, "isNew" (0 when it is the first of its species) and "deltaNum".
BonDocument WinPet(Call& call, int pId, int count = 1);

void NoteSpecies(BonDocument player, int pId);  // the handbook keeps what was ever owned

int PetExperience(const World& world, int level);                   // to the next level; 0 at the highest
void CheckPetLevel(Call& call, const BonDocument& pet, int level);  // refuses one above its owner's
// A better pet earns more, so this comes before it changes.
void SettleHome(Call& call, const BonDocument& pet);
BonDocument Raised(Call& call, const BonDocument& pet);  // the reply after a change

}  // namespace server
