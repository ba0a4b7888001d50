// For what is repeated while the game is open, such as polling the server.
#pragma once

#include "core/main_data.h"

namespace game {

// `next` is the time that was noted for it, one pause ahead. After the device's clock was corrected, that can
// lie years in the future; the few seconds by which each answer adjusts it don't matter.
inline bool IsDue(double next, double pause) {
  double now = MainData::ServerTime();
  return now >= next || next > now + 2 * pause;
}

}  // namespace game
