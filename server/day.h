// The player's days. One begins at the login or, while the island is open, when the client says that its
// midnight has passed; nothing else begins a day, since the client holds yesterday's records until then.
//
//   EVERY_DAY([](Call& call) { call.me.Set("usedCGTimes", 0); })
//
// And what the neighbours do while nobody looks, caught up with at each login and heartbeat:
//
//   MEANWHILE([](Call& call, int since) { SellToNeighbours(call, since); })
//
// Routes compare with World::TodaySince and never work out a day by themselves, except for purchases, and
// where the client, too, counts the days since some date, as for 登录礼 and 兽神勋章.
#pragma once

#include "server/call.h"

namespace server {

// Whether the day or week with the number `begun` goes on. After a flight west it may be one ahead of the
// present number; further ahead only a wrong clock has put it.
inline bool GoesOn(int begun, int present) {
  return present <= begun && begun <= present + 1;
}

// Runs all rules of the day if the player's current day is over at that moment.
void BeginDay(Call& call, int moment);

// The number of that day in the player's own calendar, which a journey or summer time doesn't change.
int PresentDay(const Call& call);

// After a journey, and when summer time begins or ends. Midnights that are kept as seconds move along.
void FollowZone(Call& call, int zone);
// What the client must know of the player's clock, in the reply.
void TellTimes(Call& call);

// What has been due since the last time, at most two days ago.
void CatchUp(Call& call);

struct DailyRule {
  explicit DailyRule(void (*rule)(Call&));
};
struct SteadyRule {
  explicit SteadyRule(void (*rule)(Call&, int since));
};

#define EVERY_DAY(...) DAY_RULE(DailyRule, __COUNTER__, __VA_ARGS__)
#define MEANWHILE(...) DAY_RULE(SteadyRule, __COUNTER__, __VA_ARGS__)
#define DAY_RULE(Kind, number, ...) DAY_RULE_(Kind, number, __VA_ARGS__)
#define DAY_RULE_(Kind, number, ...) static const ::server::Kind rule_##number(+__VA_ARGS__);

}  // namespace server
