// Signatures of whoever makes the client, by the key "builtin/maker.pem" that ships with it.
#pragma once

#include <string_view>

#include "core/game.h"

namespace game {

bool IsSigned(std::string_view bytes, std::string_view signature);

}  // namespace game
