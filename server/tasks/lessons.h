// Lessons of the guide that players no longer need.
#pragma once

#include "server/world.h"

namespace server {

// A player who knows the game from an earlier version is not led to his first nest: if he has finished the
// last of the first lessons, all that lead up to it count as finished, too.
void CatchUpOnLessons(World& world);

}  // namespace server
