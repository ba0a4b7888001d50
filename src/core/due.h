// What comes again and again while the game is open, such as a question to the server.
#pragma once

#include "core/main_data.h"

namespace game {

// `next` is the time that was noted for it, one pause ahead. After the device's clock was set right, that can
// lie years ahead; the seconds by which each answer corrects it don't count.
inline bool IsDue(double next, double pause) {
  double now = MainData::ServerTime();
  return now >= next || next > now + 2 * pause;
}

}  // namespace game
