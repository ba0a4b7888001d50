// Fonts of the system, and the shapes of their characters.
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/draw/bitmap.h"
#include "engine/object/string.h"

namespace engine {

struct Glyph {
  Coverage shape;
  Bitmap picture;         // of a coloured character, in place of the shape
  int left = 0, top = 0;  // of the shape's upper left corner, from the pen; top is above the base line
  int advance = 0;
};

class Font {
 public:
  // A name finds "Fonts/<name>.ttf" among the resources; any other gives the usual font.
  static Font& Get(const String& name, bool bold);

  // Sizes are in device pixels. Valid as long as the program runs.
  const Glyph& At(char32_t character, int size);

  // Of a line, in parts of the size, around the base line.
  static constexpr float kAscent = 0.98f, kDescent = 0.22f;

 private:
  struct Face;
  std::unique_ptr<Face> face_;
  std::unordered_map<uint64_t, Glyph> glyphs_;

  explicit Font(std::unique_ptr<Face> face);
  Glyph Make(char32_t character, int size);
};

}  // namespace engine
