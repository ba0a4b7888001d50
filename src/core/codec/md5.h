// MD5 as the servers compute it: over the text's 16-bit units, not its bytes. The same as everywhere for
// texts of Latin letters.
#pragma once

#include "core/game.h"
#include "engine/object/string.h"

namespace game {

struct MD5 {
  static String CalcMD5(std::string_view text);  // 32 lower-case hexadecimal digits
};

}  // namespace game
