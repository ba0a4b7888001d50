// Opens the list of dungeons that drop a thing of the bag. The screen "DunDropStuffUI" lies in a higher room.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/object/type.h"

namespace game {

struct DropSourcesRequest : Object {
  TYPE(DropSourcesRequest, Object)
  int stuffId = 0;
  int preCalcTimes = 0;              // runs that the sweep proposes
  std::function<void()> onComplete;  // when the list is closed
};

void ShowDropSources(int stuffId, int preCalcTimes, std::function<void()> onComplete);

}  // namespace game
