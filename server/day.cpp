/*
 * Turns the player's days over and keeps their calendar in the private record. Rules enter
 * themselves through static objects while the program starts; BeginDay runs the daily ones once
 * the stored day is over, and CatchUp gives the others the moment from which they have to make up.
 * FollowZone shifts stored midnights when the player's zone changes.
 */
#include "server/day.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

template <class Rule>
std::vector<Rule>& Rules() {
  // Built at first use, so a static rule in any source file finds its list ready, whichever file
  // is initialised first. The order of rules from different files isn't fixed, and none may count
  // on another having run.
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

// Saves of earlier versions hold only the day's midnight.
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
  // Rules come last, when the new day and week are already in the record.
  for (auto rule : Rules<void (*)(Call&)>()) rule(call);
}

void FollowZone(Call& call, int zone) {
  // Going from UTC+8 to UTC+7 gives 3600: the new midnight comes an hour later. The old zone must
  // be read before ReadClock below.
  const int later = call.world.Clock().zone - zone;
  BonDocument own = Private(call.me), card = call.me["mymcard"].AsBonDocument();
  const std::pair<BonDocument, const char*> kMidnights[] = {
      {own, "today"},
      {card, "startTime"},
      {card, "endTime"},
      {call.me["mywreward"].AsBonDocument(), "startTime"},
      {call.me["myPayMFirst"].AsBonDocument(), "rTime"},
      {call.me["myGemMachine"].AsBonDocument(), "createDateline"}};  // the merchant stays whole days
  for (auto [record, midnight] : kMidnights) {
    if (int time = record.GetInt(midnight); time > 0) record.Set(midnight, time + later);
  }
  if (card.GetInt("startTime") > Now()) {  // bought today, then back in yesterday: one day more, no gift
    card.Set("startTime", card.GetInt("startTime") - kDay);
    card.Set("days", game::Concat("1", card.GetString("days", "")));
  }
  own.Set("zone", zone);
  call.world.ReadClock(call.me);
}

void CatchUp(Call& call) {
  BonDocument own = Private(call.me);
  // Without a stored time this is two days ago.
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
