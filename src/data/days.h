// How the client counts days: by the servers' clock, or by the device's.
#pragma once

#include <cmath>

#include "core/calendar.h"
#include "core/main_data.h"
#include "data/seeds/server_config.h"

namespace game {

inline Calendar ServersCalendar() {
  const SD_AllSeeds2& servers = *MainData::sd_allseeds2;
  return {servers.timeZone * kHour + servers.timeZoneMinutes * kMinute};
}

// Midnights of the device; some of its days are an hour longer or shorter.
inline int LocalDaysBetween(int64_t from, int64_t to) {
  return int(std::lround(double(TimeUtil::LocalMidnight(to) - TimeUtil::LocalMidnight(from)) / kDay));
}

}  // namespace game
