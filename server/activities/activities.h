// What the first days on the island bring.
#pragma once

#include "server/call.h"

namespace server {

// The gifts for coming back, with what the player has taken.
BonArray LoginRewards(Call& call);

// Today's check-in counts to the end of this day, wherever the player has travelled since.
void CoverCheckIn(Call& call);

// Levels reached in time earn a newcomer's reward, which can be taken later.
void NoteLevelRush(Call& call);

}  // namespace server
