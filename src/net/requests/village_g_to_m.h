// What the client asks the game server: areas "gacha" to "mission". The requests are in village_g_to_m.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

class RE_Building;
class RE_Mission;

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/village_g_to_m.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
