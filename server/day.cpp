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

void BeginDay(Call& call, int moment) {
  BonDocument own = Private(call.me);
  int today = int(call.world.Clock().StartOf(moment));
  if (own.GetInt("today") >= today) return;
  own.Set("today", today);
  call.world.ReadClock(call.me);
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
