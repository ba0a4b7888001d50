// Breaks a text into lines and makes their pictures. Used by text.cpp only.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/rich_text.h"
#include "engine/draw/texture.h"
#include "engine/object/string.h"

namespace engine {

struct TextLine {
  int first = 0, end = 0;  // characters
  float width = 0;         // without blanks at its end
  float top = 0;           // from the first line's upper edge downwards
  float height = 0;
  float size = 0;  // of its largest characters
  Ref<Texture> picture;
  bool white = false;  // the picture takes any colour when it is drawn
};

// What a line's picture adds to its characters.
struct TextLook {
  Colour colour;  // its alpha is added when drawing
  Colour outline{0, 0, 0, 0}, shadow{0, 0, 0, 0};
  float outlineWidth = 0;
  Vec2 shadowOffset;
  friend bool operator==(const TextLook&, const TextLook&) = default;
};

struct TextLayout {
  // What it was made for.
  String text, font;
  float fontSize = 0, minSize = 0, lineSpacing = 1, pixelsPerUnit = 0;
  bool bold = false, wrap = false, bestFit = false, rich = false;
  Vec2 room;  // of the node, as far as it matters

  RichText content;
  std::vector<TextLine> lines;
  float width = 0, height = 0;  // as broken
  float naturalWidth = 0;       // of the longest line, unwrapped
  TextLook look;                // of the pictures

  void Build();
  float Advance(const TextChar& character) const;
  // Of one line; `margin` is how far the picture reaches beyond the line on each side, in pixels.
  Texture& PictureOf(TextLine& line, const TextLook& look, int& margin);

 private:
  void Read(float size);
  void BreakLines(float room);
  bool MayBreakBefore(int index) const;
  int PixelSize(const TextStyle& style) const;
  bool HasOwnColours(const TextLine& line) const;
  std::string KeyOf(const TextLine& line, const TextLook& look, bool white) const;
  Bitmap Paint(const TextLine& line, const TextLook& look, bool white, int margin) const;
};

}  // namespace engine
