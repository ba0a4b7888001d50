/*
 * Registers Graphic and reads a Shade from its word in templates.
 */
#include "engine/draw/graphic.h"

#include "engine/draw/words.h"

namespace engine {

REGISTER(Graphic, "Graphic")

bool ParseValue(Shade& out, std::string_view text) {
  return ParseWord(out, text, {"plain", "grey", "glow"});
}

}  // namespace engine
