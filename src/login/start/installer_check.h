// A newer client goes to whoever installs programs only when its makers signed it: the signature lies beside
// it, under the same address with ".sig".
#pragma once

#include <functional>
#include <string>

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

// Reports whether the file was signed; one that isn't is deleted.
void InstallChecked(const String& url, const std::string& file, std::function<void(bool isGood)> onEnd);

}  // namespace game
