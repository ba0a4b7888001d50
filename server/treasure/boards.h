// The boards of the treasure maps, drawn with one character for each cell:
//
//   S start    + road, filled when the game begins    U the last chest    B boss    M fiend
//   h healing  t trap  b blessing  r surprise         1 … 9 two portals to each other    . nothing
#pragma once

#include <filesystem>

#include "core/bon/bon.h"

namespace server {

// The layout text that the client wants of a map. Throws a std::runtime_error that names file and line.
game::String ReadBoard(const std::filesystem::path& file);

}  // namespace server
