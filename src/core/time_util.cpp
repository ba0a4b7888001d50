/*
 * Tells the time and turns times and durations into texts. UnixTimestampNow returns `standing`
 * while that is above 0, otherwise the system clock plus `ahead`; BeginClock sets the offset,
 * SetClock stops the clock, and a ClockRest stops it for its own lifetime. Date texts get their
 * fields through ToLocal, duration texts through Span.
 */
#include "core/time_util.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <ctime>

#include "core/calendar.h"
#include "core/lng.h"
#include "core/test_clock.h"

namespace game {
namespace {

DateTime FromTm(const tm& t) {
  return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec};
}

int64_t MidnightAfter(int64_t timestamp, int days) {
  time_t time = timestamp;
  tm local{};
  localtime_r(&time, &local);
  local.tm_hour = local.tm_min = local.tm_sec = 0;
  // mktime carries a day past the end of the month over, so 31 January plus 1 is 1 February.
  // Adding 86400 seconds instead would miss midnight when the clocks change.
  local.tm_mday += days;
  // Summer time at midnight may differ from that at the timestamp; -1 lets mktime find out.
  local.tm_isdst = -1;
  return mktime(&local);
}

template <class... Args>
String Format(const char* pattern, Args... args) {
  char text[64];
  std::snprintf(text, sizeof text, pattern, args...);
  return text;
}

// 90061 seconds are 1 day, 1 hour, 1 minute and 1 second; only the days are unbounded.
struct Span {
  int days, hours, minutes, seconds;
  explicit Span(int total)
      : days(total / kDay), hours(total / kHour % 24), minutes(total / kMinute % 60), seconds(total % 60) {}
  String Clock() const { return Format("%02d:%02d:%02d", hours, minutes, seconds); }
};

double DeviceClock() {
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::atomic<double> standing = 0, ahead = 0;  // the local server reads them, too

}  // namespace

void BeginClock(double now) {
  ahead = now - DeviceClock();
}
void SetClock(double now) {
  standing = now;
}
// now_ must be declared first, as exchange stores it. A clock that already stood keeps its value
// and stays stopped when this rest ends.
ClockRest::ClockRest() : now_(TimeUtil::UnixTimestampNow()), hasStood_(standing.exchange(now_) > 0) {}
ClockRest::~ClockRest() {
  if (hasStood_) return;
  // The offset is set while the clock still stands, so other threads never read the old one. Time
  // goes on from now_, without the time spent resting.
  BeginClock(now_);
  standing = 0;
}

double TimeUtil::UnixTimestampNow() {
  // Read once: another thread may clear it between the test and the return.
  if (double now = standing; now > 0) return now;
  return DeviceClock() + ahead;
}

DateTime TimeUtil::Timestamp2DateTime(int64_t timestamp) {
  time_t time = timestamp;
  tm utc{};
  gmtime_r(&time, &utc);
  return FromTm(utc);
}

DateTime TimeUtil::ToLocal(int64_t timestamp) {
  time_t time = timestamp;
  tm local{};
  localtime_r(&time, &local);
  return FromTm(local);
}

int64_t TimeUtil::LocalMidnight(int64_t timestamp) {
  return MidnightAfter(timestamp, 0);
}
int64_t TimeUtil::NextLocalMidnight(int64_t timestamp) {
  return MidnightAfter(timestamp, 1);
}
// Hours run on past a day: 90061 gives "25:01:01".
String TimeUtil::GetTimeText_HHMMSS(int seconds) {
  Span span(seconds);
  if (span.days < 1) return span.Clock();
  return Format("%d:%02d:%02d", span.days * 24 + span.hours, span.minutes, span.seconds);
}

// Days are cut, and below one day the clock text comes without the prefix.
String TimeUtil::GetTimeText_剩余n天(int seconds, const String& prefix) {
  Span span(seconds);
  return span.days > 0 ? String(Concat(prefix, span.days, Lng::GetText("UI.天"))) : span.Clock();
}

String TimeUtil::GetTimeText_剩余n天_活动专用(int seconds) {
  Span span(seconds);
  return span.days > 0 ? String(Concat(span.days, " ", Lng::GetText("UI.天"))) : span.Clock();
}

// Days and hours go into the minutes, so 3661 gives 61 and 1; 0 gives an empty text.
String TimeUtil::GetTimeText_活动耗时(int seconds) {
  Span span(seconds);
  int minutes = (span.days * 24 + span.hours) * 60 + span.minutes;
  std::string text;
  if (minutes > 0) text += Concat(minutes, Lng::GetText("UI.分钟"));
  if (span.seconds > 0) text += Concat(span.seconds, Lng::GetText("UI.秒"));
  return text;
}

// Seconds are dropped: 59 gives 0 minutes. From one day on, only the days are shown.
String TimeUtil::GetTimeText_n天以前(int seconds) {
  Span span(seconds);
  std::string text;
  if (span.days >= 1) {
    text = Concat(span.days, Lng::GetText("UI.天"));
  } else {
    if (span.hours > 0) text = Concat(span.hours, Lng::GetText("UI.小时"));
    text += Concat(span.minutes, Lng::GetText("UI.分钟"));
  }
  return Concat(text, Lng::GetText("UI.以前"));
}

String TimeUtil::GetDateText_YYMMDD(int timestamp) {
  DateTime t = ToLocal(timestamp);
  return Format("%04d-%02d-%02d", t.year, t.month, t.day);
}
String TimeUtil::GetDateText_YYMM(int timestamp) {
  DateTime t = ToLocal(timestamp);
  return Format("%04d-%02d", t.year, t.month);
}
String TimeUtil::GetDateText_YYMMDD_HHMM(int timestamp) {
  return Concat(GetDateText_YYMMDD(timestamp), " ", GetDateText_HHMM(timestamp));
}
String TimeUtil::GetDateText_YYMMDD_HHMMSS(int timestamp) {
  return Concat(GetDateText_YYMMDD(timestamp), " ", GetDateText_HHMMSS(timestamp));
}
String TimeUtil::GetDateText_MM月DD日(int timestamp) {
  return Concat(GetDateText_MM(timestamp), Lng::GetText("Main.月"), GetDateText_DD(timestamp),
                Lng::GetText("Main.日"));
}
String TimeUtil::GetDateText_MM(int timestamp) {
  return Format("%02d", ToLocal(timestamp).month);
}
String TimeUtil::GetDateText_DD(int timestamp) {
  return Format("%02d", ToLocal(timestamp).day);
}
String TimeUtil::GetDateText_HHMM(int timestamp) {
  DateTime t = ToLocal(timestamp);
  return Format("%02d:%02d", t.hour, t.minute);
}
String TimeUtil::GetDateText_HHMMSS(int timestamp) {
  DateTime t = ToLocal(timestamp);
  return Format("%02d:%02d:%02d", t.hour, t.minute, t.second);
}

}  // namespace game
