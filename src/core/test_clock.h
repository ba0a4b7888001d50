// For tests: the clock of client and server.
#pragma once

namespace game {

void BeginClock(double now);  // it goes on from there
void SetClock(double now);    // it stands there; 0 lets it go on

// It stands while this lives, and goes on from there.
class ClockRest {
 public:
  ClockRest();
  ~ClockRest();
  ClockRest(const ClockRest&) = delete;

 private:
  double now_;
  bool hasStood_;
};

}  // namespace game
