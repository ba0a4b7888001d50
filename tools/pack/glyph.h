// Pictures drawn from the colour emoji font.
#pragma once

#include <string_view>

#include "pack/picture.h"

namespace pack {

struct GlyphStyle {
  std::string glyph;
  std::string badge;    // a second glyph, small, in the lower right corner
  int size = 128;       // of the square picture
  int tint = -1;        // 0xRRGGBB
  bool shadow = false;  // stands on a soft shadow
  bool flip = false;
};

// "🍎 tint=#ff8800 badge=⭐ size=128 shadow=1 flip=1". Throws BadSource.
GlyphStyle ReadGlyphStyle(std::string_view text);
// Cut to what is visible, in the font's own size.
Picture DrawGlyph(const GlyphStyle& style);
// Everything, on a square with a small margin.
Picture DrawGlyphPicture(const GlyphStyle& style);

}  // namespace pack
