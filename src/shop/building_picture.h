#pragma once

#include "core/game.h"
#include "engine/tree/node.h"

namespace game {

// Puts a building's picture below the holder, in place of what was there. `skin` is the id of its looks.
Node* ShowBuildingPicture(Node* holder, const String& skin);

}  // namespace game
