// Requests and replies go to the log, passwords and tokens don't.
#pragma once

#include <string>
#include <string_view>

#include "core/game.h"

namespace game {

// The JSON text with "***" for every text whose name suggests a secret.
std::string HideSecrets(std::string_view json);

}  // namespace game
