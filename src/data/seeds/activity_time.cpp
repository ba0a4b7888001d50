/*
 * Reads an activity's window from a compact text and tests the server's clock against it.
 */
#include "data/seeds/activity_time.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/rows.h"

namespace game {

ActivityTimeInfo::ActivityTimeInfo(const String& window) {
  auto parts = Split(window, '|');
  auto start = ParseInt(parts[0]);
  auto end = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  // Both times must parse before either is stored, so an unreadable text keeps the defaults, with
  // no name.
  if (!start || !end) {
    ReportOnce(Concat("openingTime: cannot read \"", window, "\""));
    return;
  }
  startTime = *start;
  endTime = *end;
  if (parts.size() > 2 && !parts[2].empty()) actName = parts[2];
}

bool ActivityTimeInfo::IsActivity() const {
  int now = MainData::ServerTimeInt();
  return startTime <= now && now <= endTime;
}

}  // namespace game
