// Pets that players win and raise.
#pragma once

#include "server/call.h"

namespace server {

// --- new ones ---

bool Owns(const BonDocument& player, int pId);          // a pet of this species
void NoteSpecies(BonDocument player, int pId);          // the handbook keeps what was ever owned
BonDocument FirstTalents(const World& world, int pId);  // for "petGift" of a new pet

int FirstForm(const BonDocument& species);  // of its line
// The pet that takes a copy of this species: the player's first of it or of a later form. None if it is new.
BonDocument TakerOf(const Call& call, int pId);
// The pet, new or with `count` more copies.
BonDocument GainPet(Call& call, int pId, int count = 1);
// The same, shown to the player: for "newPets" of a reply. "isNew" is 0 for one that is new.
BonDocument WinPet(Call& call, int pId, int count = 1);

// --- raising ---

BonDocument PetOf(Call& call, int mypId);                           // refuses what is not the player's
int PetExperience(const World& world, int level);                   // to the next level; 0 at the highest
void CheckPetLevel(Call& call, const BonDocument& pet, int level);  // refuses one above its owner's
// The client changes pet and purse before it asks: a refusal says how they stand.
void TellEvenRefused(Call& call, const BonDocument& pet);
void ForgetTraining(Call& call, int mypId);  // the training offered to a pet that leaves or has changed
// A better pet earns more, so this comes before it changes.
void SettleHome(Call& call, const BonDocument& pet);

}  // namespace server
