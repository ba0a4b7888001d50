// What the client asks the game server: areas "activities" to "furnace". The requests are in
// village_a_to_f.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

class RE_Building;

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/village_a_to_f.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
