// A pet's next star: it takes spare copies of the species, and crystals.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "pets/growth/evolution.h"

namespace game {

bool CanPayStar(const TD_Pet& pet);
bool HasCopiesForStar(const TD_Pet& pet);

// Asks the server for it; says so when there are too few crystals. `won` runs once the pet has it.
void AskForStar(const Ref<TD_Pet>& pet, std::function<void()> won);

}  // namespace game
