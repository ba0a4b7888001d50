// Lessons of the guide that players no longer need.
#pragma once

#include "server/world.h"

namespace server {

// A player who knows the game from an earlier version is not led to his first nest: whoever has done the last
// of the first lessons has done all that lead up to it.
void CatchUpOnLessons(World& world);

}  // namespace server
