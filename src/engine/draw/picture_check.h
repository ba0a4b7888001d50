// A look at a picture's bytes before they are decoded: what comes from outside may lie about itself.
#pragma once

#include <string_view>

namespace engine {

// A PNG or JPEG of a sensible size, which doesn't end too early. Otherwise `why` says what is wrong.
bool IsSafePicture(std::string_view bytes, const char*& why);

}  // namespace engine
