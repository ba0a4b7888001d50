// Unix times and durations as dates and texts. Days and hours are those of the device's time zone.
#pragma once

#include <cstdint>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  friend bool operator==(const DateTime&, const DateTime&) = default;
};

class TimeUtil {
 public:
  static double UnixTimestampNow();                       // with its fraction, by the device's clock
  static DateTime Timestamp2DateTime(int64_t timestamp);  // UTC
  static DateTime ToLocal(int64_t timestamp);
  static int64_t LocalMidnight(int64_t timestamp);      // of the local day that holds it
  static int64_t NextLocalMidnight(int64_t timestamp);  // a day later by the calendar

  // Durations, in seconds.
  static String GetTimeText_HHMMSS(int seconds);
  static String GetTimeText_剩余n天(int seconds, const String& prefix);
  static String GetTimeText_剩余n天_活动专用(int seconds);
  static String GetTimeText_活动耗时(int seconds);
  static String GetTimeText_n天以前(int seconds);

  static String GetDateText_YYMMDD(int timestamp);
  static String GetDateText_YYMM(int timestamp);
  static String GetDateText_YYMMDD_HHMM(int timestamp);
  static String GetDateText_YYMMDD_HHMMSS(int timestamp);
  static String GetDateText_MM月DD日(int timestamp);
  static String GetDateText_MM(int timestamp);
  static String GetDateText_DD(int timestamp);
  static String GetDateText_HHMM(int timestamp);
  static String GetDateText_HHMMSS(int timestamp);
};

}  // namespace game
