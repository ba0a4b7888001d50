// What the client asks the game server: the village, its pets, couples. The requests are in manor.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

enum class SD_SexEnum : int;
class RE_Building;

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/manor.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
