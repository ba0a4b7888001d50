// What a player finds prepared at log-in: a mine map, cards, lit places for the gem hunt, gifts of the first
// days.
#pragma once

#include "server/routes.h"

namespace server {

void PrepareActivities(Request& ask);

void PrepareMine(Request& ask);
void PrepareGemHunt(Request& ask);
void PrepareCards(Request& ask);  // the academy's game of the day
void PrepareGemMachine(Request& ask);
void PrepareMagicSpace(Request& ask);  // of players who have built it
void PrepareMeditation(Request& ask);
void PrepareTower(Request& ask);
void PrepareDungeons(Request& ask);

// The gifts of the first days, with what the player has taken.
BonArray LoginRewards(Request& ask);

// Levels reached in time earn a newcomer's reward, which can be taken later.
void NoteLevelRush(Request& ask);

}  // namespace server
