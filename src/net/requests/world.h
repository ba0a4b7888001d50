// What the client asks the world server. The requests are in world.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

enum class SD_SexEnum : int;
class RE_MapArean;

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/world.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
