// What other features read or begin: merchants, gifts, festivals, level rewards.
#pragma once

#include "server/call.h"

namespace server {

void PrepareGemMachine(Call& call);  // the gem merchant comes when it is time
void PrepareMagicSpace(Call& call);  // after it was built, or rose by a level

// The gifts of the first days, with what the player has taken.
BonArray LoginRewards(Call& call);

// The red packets' rules, and whether the player has opened his.
BonDocument Festival(Call& call);

// Levels reached in time earn a newcomer's reward, which can be taken later.
void NoteLevelRush(Call& call);

}  // namespace server
