// What the client asks the user centre. The requests are in user_centre.def.
#pragma once

#include "engine/object/collections.h"
#include "net/request.h"

namespace game {

// clang-format off
#include "net/requests/declare.inc"
#include "net/requests/user_centre.def"
#include "net/requests/done.inc"
// clang-format on

}  // namespace game
