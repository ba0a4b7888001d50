// The time in which an activity is open.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct ActivityTimeInfo {
  int startTime = 0;  // both seconds belong to it
  int endTime = 0;
  String actName;  // replaces the activity's title; may be none

  ActivityTimeInfo() = default;
  explicit ActivityTimeInfo(const String& window);  // "start|end|name"; never open when it cannot be read
  bool IsActivity() const;
};

}  // namespace game
