// For tests: the clock of client and server stands where it is put; 0 lets it go on.
#pragma once

namespace game {

void SetClock(double now);

}  // namespace game
