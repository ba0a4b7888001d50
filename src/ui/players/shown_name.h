// What stands where a player's name should be: newcomers have none yet.
#pragma once

#include "engine/object/string.h"

namespace game {

engine::String ShownName(const engine::String& uName);

}  // namespace game
