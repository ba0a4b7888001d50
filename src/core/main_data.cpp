#include "core/main_data.h"

#include "core/lng.h"

namespace game {

String MainData::TimeToStr(int timestamp) {
  int now = ServerTimeInt();
  int seconds = now - timestamp;
  if (seconds < 60) return Lng::GetText("Arena.刚刚");
  if (seconds < 3600) return Concat(seconds / 60, Lng::GetText("Arena.N分钟前"));
  if (seconds < 86400) return Concat(seconds / 3600, Lng::GetText("Arena.N小时前"));
  DateTime today = TimeUtil::ToLocal(now), then = TimeUtil::ToLocal(timestamp);
  int months = (today.year - then.year) * 12 + today.month - then.month;
  if (seconds > 30 * 86400 && months != 0) return Concat(months, Lng::GetText("Arena.N个月前"));
  return Concat(seconds / 86400, Lng::GetText("Arena.N天前"));
}

}  // namespace game
