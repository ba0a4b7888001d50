// What the client keeps on the server for itself: formations, games that are not finished. It is read with
// GD_Role::客户端保存数据获取.
#pragma once

#include <functional>

#include "data/player/role.h"

namespace game {

// modeType 1: the player waits for it. 2: kept here at once, and sent in the background. 3: sent in the
// background. `onComplete` comes once it is kept here.
void 客户端保存数据(GD_Role::MySaveType type, const String& data, int modeType,
                    std::function<void()> onComplete = {});

}  // namespace game
