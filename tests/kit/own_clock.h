// The player's clock, and the server's, which goes on with the test's frames alone.
#pragma once

#include "core/test_clock.h"
#include "kit/watch.h"
#include "platform/http.h"
#include "server/test_disk.h"

namespace kit {

class OwnClock {
 protected:
  double now = kBeginning;
  OwnClock() { game::SetClock(now); }
  ~OwnClock() {
    game::SetClock(0);
    platform::HttpRequest::HoldAnswers(false);
    server::FillDisk(false);
  }
  void GoOn(double seconds) { game::SetClock(now += seconds); }
};

}  // namespace kit
