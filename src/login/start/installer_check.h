// A newer client goes to whoever installs programs only when its makers signed it: the signature lies beside
// it, under the same address with ".sig".
#pragma once

#include <string>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

void InstallChecked(const String& url, const std::string& file);

}  // namespace game
