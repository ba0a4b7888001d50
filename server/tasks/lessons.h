// Lessons of the guide that players need no more.
#pragma once

#include "server/world.h"

namespace server {

// Who knows the game from an earlier version is not led to his first nest: with the last of the first
// lessons, all that lead up to it are finished, too.
void CatchUpOnLessons(World& world);

}  // namespace server
