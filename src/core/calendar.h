// Days and weeks as the clock of one zone counts them, the same for the client and the local server.
//
//   Calendar china{8 * kHour};
//   if (china.DayOf(lastVisit) < china.DayOf(now)) ...     // a new day has begun
//
// A zone is a fixed distance from UTC. The device's own midnight, with its summer time, comes from
// TimeUtil::LocalMidnight.
#pragma once

#include <cstdint>

namespace game {

constexpr int kMinute = 60, kHour = 3600, kDay = 86400, kWeek = 7 * kDay;

struct Calendar {
  int zone = 0;  // in seconds, positive to the east

  // Days since that of 1970-01-01, and weeks since that of Monday, 1969-12-29.
  int DayOf(int64_t time) const { return int(FloorOf(time + zone, kDay)); }
  int WeekOf(int64_t time) const { return int(FloorOf(DayOf(time) + 3, 7)); }

  int64_t StartOf(int64_t time) const { return StartOfDay(DayOf(time)); }  // the midnight before it
  int64_t StartOfDay(int day) const { return int64_t(day) * kDay - zone; }
  int64_t StartOfWeek(int week) const { return StartOfDay(week * 7 - 3); }
  int DaysBetween(int64_t from, int64_t to) const { return DayOf(to) - DayOf(from); }

 private:
  static int64_t FloorOf(int64_t number, int64_t unit) {
    return number >= 0 ? number / unit : -((unit - 1 - number) / unit);
  }
};

}  // namespace game
