/*
 * Words the age of a timestamp, from just now up to months; a time in the future counts as just
 * now.
 */
#include "core/main_data.h"

#include "core/calendar.h"
#include "core/lng.h"

namespace game {

String MainData::TimeToStr(int timestamp) {
  int now = ServerTimeInt();
  int seconds = now - timestamp;
  if (seconds < kMinute) return Lng::GetText("Arena.刚刚");
  if (seconds < kHour) return Concat(seconds / kMinute, Lng::GetText("Arena.N分钟前"));
  if (seconds < kDay) return Concat(seconds / kHour, Lng::GetText("Arena.N小时前"));
  DateTime today = TimeUtil::ToLocal(now), then = TimeUtil::ToLocal(timestamp);
  int months = (today.year - then.year) * 12 + today.month - then.month;
  // Calendar months are counted: 24 January to 5 March makes 2. 30.5 days within one month are
  // still given as days.
  if (seconds > 30 * kDay && months != 0) return Concat(months, Lng::GetText("Arena.N个月前"));
  return Concat(seconds / kDay, Lng::GetText("Arena.N天前"));
}

}  // namespace game
