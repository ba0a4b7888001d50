// Passwords and tokens, by the platform that they are for and the user's name there.
//
// They survive restarts. On disk they are encrypted with a key that only this user may read; they are never
// logged, and belong into no other file.
#pragma once

#include <string_view>

#include "engine/object/string.h"

namespace platform {

engine::String LoadCredential(std::string_view platform, std::string_view user);  // none when not stored
// False, with a line in the log, when it could not be written.
bool SaveCredential(std::string_view platform, std::string_view user, std::string_view secret);
bool RemoveCredential(std::string_view platform, std::string_view user);

}  // namespace platform
