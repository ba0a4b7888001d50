// Reminders on the phone for moments when something in the village is ready.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct QVToDoItem {
  int year = 0, month = 0, day = 0, hour = 0, minute = 0;
  int second = 0;  // server time
  String eventName, soundName;
  bool isUserDefaultSound = false;
};

// The phone's own notifications. A desktop has none.
struct QVLocalAndPushNotifiction {
  static void ScheduleNotificationWithItem(const QVToDoItem& item);
  static int GetApplicationIconNumber() { return 0; }
  static void SetApplicationIconNumber(int) {}
  static void RegistorPushNotifiction(int) {}
};

struct MakeReminder {
  static QVToDoItem Make提醒Item(int time, const String& text);  // not before now, and not at night
  static std::vector<QVToDoItem> All();                          // what is due, as the settings ask
  static void Make提醒();                                        // schedules it all
};

}  // namespace game
