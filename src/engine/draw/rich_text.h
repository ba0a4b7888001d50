// Takes the marks out of a text; text.h says which there are.
#pragma once

#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace engine {

struct TextStyle {
  Colour colour;
  bool coloured = false;  // by a mark; else in the widget's colour
  bool bold = false;
  float size = 0;
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct TextChar {
  char32_t code;
  uint32_t byte;  // where it begins in the text
  uint32_t style;
};

struct RichText {
  std::vector<TextChar> chars;
  std::vector<TextStyle> styles;
};

// In which tone a marked colour is shown. Marks name pure colours (ff0000, 00ff00 …), which glare on paper,
// and others that vanish in the background; `around`, the colour of the text beside them, tells whether that
// is light or dark; white doesn't.
Colour ToneOf(Colour marked, Colour around);

// `marks` off: they are shown as they stand.
RichText ReadRichText(std::string_view text, float size, bool bold, bool marks);

}  // namespace engine
