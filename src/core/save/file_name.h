// Names of files that come from addresses, chat or servers may hold "/", but never lead out of their folder.
#pragma once

#include <stdexcept>
#include <string_view>

#include "core/text/split.h"
#include "engine/object/string.h"

namespace game {

inline bool IsInside(std::string_view name) {
  if (name.empty() || name[0] == '/' || name.find('\0') != name.npos || name.find('\\') != name.npos)
    return false;
  for (std::string_view part : Split(name, '/')) {
    if (part == "..") return false;
  }
  return true;
}

inline void RequireInside(std::string_view name) {
  if (!IsInside(name)) throw std::runtime_error(Concat("no name for a file: ", name));
}

}  // namespace game
