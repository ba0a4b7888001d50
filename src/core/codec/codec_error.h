// What the codecs throw at bytes or texts from outside that they cannot read.
#pragma once

#include <stdexcept>

#include "core/game.h"

namespace game {

struct CodecError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

}  // namespace game
