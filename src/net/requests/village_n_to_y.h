// What the client asks the game server: areas "nameCard" to "yellow". The requests are in village_n_to_y.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

class RE_PetGift_petGift;

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/village_n_to_y.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
