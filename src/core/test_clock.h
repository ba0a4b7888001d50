// For tests: the clock of client and server.
#pragma once

namespace game {

void BeginClock(double now);  // starts the clock at that time
void SetClock(double now);    // stops the clock there; 0 lets it run again

// Stops the clock for as long as this object lives; then it goes on from there.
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
