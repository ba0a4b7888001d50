// The events that start afresh every week, and how the players stand in them.
#pragma once

#include "server/call.h"

namespace server {

// Writes the events' windows into the configuration, by the asking player's clock: "catchCat", "actMine" ...
void PlanEvents(const World& world, BonDocument config);

struct Window {
  int start = 0, end = 0;
};
Window WindowOf(const World& world, const char* event);  // the present one, or the next
int EventStart(const World& world, const char* event);
bool IsOn(const World& world, const char* event);

// The player's record of an event, kept under `field`; a new one each week.
BonDocument EventRecord(Call& call, const char* field);

// How far somebody came: further is better, then fewer steps, then less time.
struct Standing {
  int uId = 0, stage = 0, steps = 0, seconds = 0;
};
// Everybody with a place, the best first, as lists of players want it; `own` counts once it has passed a
// stage. Neighbours take part, too.
BonArray Ranking(Call& call, const char* event, const Standing& own);

}  // namespace server
