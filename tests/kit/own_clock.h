// The player's clock, and the server's, which goes on with the test's frames alone.
#pragma once

#include "core/calendar.h"
#include "core/test_clock.h"
#include "platform/http.h"
#include "server/test_disk.h"

namespace kit {

class OwnClock {
 protected:
  static constexpr double kMonday = 1800000000 - 1800000000 % game::kDay + 3 * game::kDay + 10 * game::kHour;
  double now = kMonday;
  OwnClock() { game::SetClock(now); }
  ~OwnClock() {
    game::SetClock(0);
    platform::HttpRequest::HoldAnswers(false);
    server::FillDisk(false);
  }
  void GoOn(double seconds) { game::SetClock(now += seconds); }
};

}  // namespace kit
