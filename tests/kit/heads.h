// What is drawn where a player's head is.
#pragma once

#include <filesystem>
#include <string>

#include "engine/draw/sprite.h"
#include "ui/players/role_head.h"

namespace kit {

inline std::string Drawn(const game::RoleHeadUI* place) {  // "201"; "default" is nobody's
  return place ? std::filesystem::path(place->head->picture->path.str()).stem().string() : "";
}

}  // namespace kit
