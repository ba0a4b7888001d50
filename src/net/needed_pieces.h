// What a reply must bring to be of any use.
#pragma once

#include "net/request.h"

namespace game {

// False when a reply of success lacks what its request asked for: it can't be read.
bool HasNeededPieces(const Base_Upload& request, const BonDocument& reply);

}  // namespace game
