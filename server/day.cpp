#include "server/day.h"

#include <algorithm>

namespace server {
namespace {

template <class Rule>
std::vector<Rule>& Rules() {
  static auto* rules = new std::vector<Rule>;
  return *rules;
}

}  // namespace

DailyRule::DailyRule(void (*rule)(Call&)) {
  Rules<void (*)(Call&)>().push_back(rule);
}

SteadyRule::SteadyRule(void (*rule)(Call&, int)) {
  Rules<void (*)(Call&, int)>().push_back(rule);
}

// Players of earlier versions have only its midnight.
int PresentDay(const Call& call) {
  BonDocument own = Private(call.me);
  return own.Contains(kPresentDay) ? own.GetInt(kPresentDay) : call.world.Clock().DayOf(own.GetInt("today"));
}

void BeginDay(Call& call, int moment) {
  int day = call.world.Clock().DayOf(moment);
  if (GoesOn(PresentDay(call), day)) return;
  BonDocument own = Private(call.me);
  own.Set(kPresentDay, day);
  own.Set("today", int(call.world.Clock().StartOfDay(day)));
  call.world.ReadClock(call.me);
  own.Set(kWeekSince, call.world.WeekSince());
  for (auto rule : Rules<void (*)(Call&)>()) rule(call);
}

void CatchUp(Call& call) {
  BonDocument own = Private(call.me);
  int since = std::max(own.GetInt("caughtUp"), Now() - 2 * kDay);
  own.Set("caughtUp", Now());
  for (auto rule : Rules<void (*)(Call&, int)>()) rule(call, since);
}

EVERY_DAY([](Call& call) {
  for (const char* count :
       {"usedGoldTTimes", "usedGoodsTTimes", "usedManaTTimes", "usedDayLTimes", "usedCGTimes"}) {
    call.me.Set(count, 0);
  }
})

}  // namespace server
