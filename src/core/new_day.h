// Midnight, for windows that show what was done today or can still be done: they may be open when the new
// day's records come.
//
//   newDay.Add({this, &DailyMana::UpdateView});   // until the window is gone
#pragma once

#include "core/game.h"
#include "engine/object/handler.h"

namespace game {

inline Event<> newDay;

}  // namespace game
