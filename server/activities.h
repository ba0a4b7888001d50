// What a player finds prepared at log-in: a mine map, cards, lit places for the gem hunt, gifts of the first
// days.
#pragma once

#include "server/call.h"

namespace server {

void PrepareActivities(Call& call);

void PrepareMine(Call& call);
void PrepareGemHunt(Call& call);
void PrepareCards(Call& call);  // the academy's game of the day
void PrepareGemMachine(Call& call);
void PrepareMagicSpace(Call& call);  // of players who have built it
void PrepareMeditation(Call& call);
void PrepareTower(Call& call);
void PrepareDungeons(Call& call);

// The gifts of the first days, with what the player has taken.
BonArray LoginRewards(Call& call);

// The red packets' rules, and whether the player has opened his.
BonDocument Festival(Call& call);

// Levels reached in time earn a newcomer's reward, which can be taken later.
void NoteLevelRush(Call& call);

}  // namespace server
