/*
 * Breaks a text into lines and paints each line into a picture. Build reads the marks and breaks
 * without a limit for the natural width, then at the room's width, then in smaller sizes for
 * bestFit; Read replaces the characters, so BreakLines has to follow it. PictureOf hands out a
 * line's picture from a store shared by all layouts, under the key that KeyOf makes, and has Paint
 * make it when it isn't there. Lengths are in layout units; pixelsPerUnit turns them into the
 * pixels in which glyphs are measured.
 */
#include "engine/draw/text_layout.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/draw/font.h"
#include "engine/tree/stage.h"

namespace engine {
namespace {

constexpr size_t kKeptLines = 1000;

// Pictures of lines, shared by all texts with the same words and look: rows that are bound again, numbers.
struct KeptLine {
  Ref<Texture> picture;
  // Of the last lookup. A line that holds its picture doesn't look it up again; should the entry
  // go, the line's own Ref keeps the picture.
  int used = 0;  // frame
};
std::unordered_map<std::string, KeptLine>& Kept() {
  // Never deleted, so that no texture in it is destroyed by static destructors at the program's
  // end.
  static auto* kept = new std::unordered_map<std::string, KeptLine>;
  return *kept;
}

bool IsBlank(char32_t c) {
  return c == ' ' || c == '\t' || c == 0x3000;
}
// Scripts that break between any two characters.
bool IsWide(char32_t c) {
  return c >= 0x2e80 &&
         (c < 0xa000 || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xf900 && c < 0xfb00) || c >= 0xff00);
}
bool IsOneOf(char32_t c, std::u32string_view all) {
  return all.find(c) != std::u32string_view::npos;
}
bool MayNotBegin(char32_t c) {
  return IsOneOf(c, U"，。、；：？！）》】」』”’…—·％,.;:?!)]}%>～");
}
bool MayNotEnd(char32_t c) {
  return IsOneOf(c, U"（《【「『“‘([{<");
}

uint32_t ToArgb(Colour c) {
  auto part = [](float value) { return uint32_t(std::lround(Clamp(value, 0, 1) * 255)); };
  return part(c.a) << 24 | part(c.r) << 16 | part(c.g) << 8 | part(c.b);
}

}  // namespace

int TextLayout::PixelSize(const TextStyle& style) const {
  return std::max(1, int(std::lround(style.size * pixelsPerUnit)));
}

float TextLayout::Advance(const TextChar& character) const {
  const TextStyle& style = content.styles[character.style];
  // A glyph is measured at its whole pixel size: size 10 at 1.5 pixels a unit is 15, and an
  // advance of 9 pixels counts as 6 units.
  return float(Font::Get(font, style.bold).At(character.code, PixelSize(style)).advance) / pixelsPerUnit;
}

void TextLayout::Read(float size) {
  content = ReadRichText(text, size, bold, rich);
}

void TextLayout::Build() {
  Read(fontSize);
  BreakLines(0);
  naturalWidth = width;
  if (wrap && room.x > 0 && naturalWidth > room.x) BreakLines(room.x);
  if (!bestFit || room.x <= 0) return;
  // Each round first tests the size before it, so from 24 down to 12 the last layout, at 12, stays
  // even if it doesn't fit.
  for (float size = fontSize - 1; size >= minSize; --size) {
    bool fits = width <= room.x + 0.5f && (room.y <= 0 || height <= room.y + 0.5f);
    if (fits) break;
    Read(size);
    BreakLines(wrap ? room.x : 0);
  }
}

bool TextLayout::MayBreakBefore(int index) const {
  // Needs an index above 0; BreakLines asks only beyond a line's first character.
  char32_t before = content.chars[size_t(index - 1)].code, after = content.chars[size_t(index)].code;
  if (IsBlank(after)) return false;  // blanks hang beyond the edge
  if (IsBlank(before) || before == '-') return true;
  return (IsWide(before) || IsWide(after)) && !MayNotBegin(after) && !MayNotEnd(before);
}

void TextLayout::BreakLines(float space) {
  lines.clear();
  width = height = 0;
  int count = int(content.chars.size());
  if (count == 0) return;
  TextLine line;
  float x = 0;           // of the pen
  int mayBreak = -1;     // the last place where the line could end
  float widthThere = 0;  // of the line, if it ends there
  auto finish = [&](int end, float lineWidth) {
    line.end = end;
    line.width = lineWidth;
    // An empty line takes its size from the '\n' that ends it; behind a last '\n' there is no
    // character, and the last style serves.
    int last = std::max(line.first, end - 1);
    for (int i = line.first; i <= last && i < count; ++i) {
      line.size = std::max(line.size, content.styles[content.chars[size_t(i)].style].size);
    }
    if (line.size == 0) line.size = content.styles.back().size;
    line.top = height;
    line.height = line.size * (Font::kAscent + Font::kDescent) * lineSpacing;
    height += line.height;
    width = std::max(width, lineWidth);
    lines.push_back(line);
    line = {};
    line.first = end;
    mayBreak = -1;
  };
  float inked = 0;  // the width up to the last character that is no blank
  for (int i = 0; i < count; ++i) {
    const TextChar& character = content.chars[size_t(i)];
    if (character.code == '\n') {
      finish(i, inked);
      line.first = i + 1;
      x = inked = 0;
      continue;
    }
    float advance = Advance(character);
    if (i > line.first && MayBreakBefore(i)) mayBreak = i, widthThere = inked;
    // A line keeps at least one character, however narrow the space, and a blank never causes a
    // break.
    if (space > 0 && i > line.first && !IsBlank(character.code) && x + advance > space + 0.5f) {
      bool anywhere = mayBreak <= line.first;
      int next = anywhere ? i : mayBreak;
      finish(next, anywhere ? inked : widthThere);
      x = inked = 0;
      // The characters since the break move to the new line. "ab cde", 10 each, in 45: at d the
      // pen would reach 50, the line ends before c with width 20, and c puts the pen at 10.
      for (int moved = next; moved < i; ++moved) {
        x += Advance(content.chars[size_t(moved)]);
        if (!IsBlank(content.chars[size_t(moved)].code)) inked = x;
      }
    }
    x += advance;
    if (!IsBlank(character.code)) inked = x;
  }
  finish(count, inked);
}

bool TextLayout::HasOwnColours(const TextLine& line) const {
  for (int i = line.first; i < line.end; ++i) {
    const TextChar& character = content.chars[size_t(i)];
    const TextStyle& style = content.styles[character.style];
    if (style.coloured) return true;
    // A glyph with a picture keeps the colours it has.
    if (Font::Get(font, style.bold).At(character.code, PixelSize(style)).picture.width > 0) return true;
  }
  return false;
}

// Built from the raw bytes of the look and the characters. A style goes in by its values, not by
// its number, which may differ between texts, and only where it changes.
std::string TextLayout::KeyOf(const TextLine& line, const TextLook& made, bool white) const {
  std::string key = font.str();
  auto add = [&](const auto& value) { key.append(reinterpret_cast<const char*>(&value), sizeof value); };
  add(white ? 0xffffffffu : ToArgb(made.colour.WithAlpha(1)));
  add(ToArgb(made.outline));
  add(ToArgb(made.shadow));
  add(made.outlineWidth);
  add(made.shadowOffset);
  add(pixelsPerUnit);
  uint32_t style = UINT32_MAX;
  for (int i = line.first; i < line.end; ++i) {
    const TextChar& character = content.chars[size_t(i)];
    if (character.style != style) {
      style = character.style;
      const TextStyle& now = content.styles[style];
      add(uint32_t(now.bold) << 31 | uint32_t(now.coloured) << 30 | uint32_t(PixelSize(now)));
      add(ToArgb(now.colour));
    }
    add(character.code);
  }
  return key;
}

Texture& TextLayout::PictureOf(TextLine& line, const TextLook& wanted, int& margin) {
  Vec2 offset = wanted.shadow.a > 0 ? wanted.shadowOffset : Vec2{};
  float outline = wanted.outline.a > 0 ? wanted.outlineWidth : 0;
  float reach = outline + std::max(std::abs(offset.x), std::abs(offset.y));
  // Worked out on each call, as the caller needs it for a kept picture too. Size 20 with an
  // outline of 2 and a shadow at 0,-2, at one pixel a unit: 4 + 3, plus 1, gives 8.
  margin = int(std::ceil((reach + line.size * 0.15f) * pixelsPerUnit)) + 1;
  if (line.picture) return *line.picture;

  // Without colours of its own a line is made white, and any colour is given to it when it is drawn.
  line.white = wanted.outline.a <= 0 && wanted.shadow.a <= 0 && !HasOwnColours(line);
  auto& kept = Kept();
  int frame = Clock::FrameCount();
  if (kept.size() > kKeptLines) {
    // Not a hard limit: only entries that were not looked up in the last 300 frames go.
    std::erase_if(kept, [&](const auto& entry) { return entry.second.used < frame - 300; });
  }
  KeptLine& made = kept[KeyOf(line, wanted, line.white)];
  made.used = frame;
  if (!made.picture) made.picture = New<Texture>(Paint(line, wanted, line.white, margin));
  line.picture = made.picture;
  return *line.picture;
}

Bitmap TextLayout::Paint(const TextLine& line, const TextLook& made, bool white, int margin) const {
  int width = int(std::ceil(line.width * pixelsPerUnit)) + 2 * margin;
  // Without the line spacing, which Text::Draw leaves free around the picture.
  int height = int(std::ceil(line.size * (Font::kAscent + Font::kDescent) * pixelsPerUnit)) + 2 * margin;
  int base = margin + int(std::lround(line.size * Font::kAscent * pixelsPerUnit));
  Bitmap bitmap(width, height);

  auto forEach = [&](auto visit) {
    int x = margin;
    for (int i = line.first; i < line.end; ++i) {
      const TextChar& character = content.chars[size_t(i)];
      const TextStyle& style = content.styles[character.style];
      const Glyph& glyph = Font::Get(font, style.bold).At(character.code, PixelSize(style));
      visit(glyph, style, x + glyph.left, base - glyph.top);
      x += glyph.advance;
    }
  };
  // One shape of all letters lies beneath them, so that no letter's outline covers its neighbour.
  // It is grown before the shadow is painted, which thus includes the outline.
  if (made.outline.a > 0 || made.shadow.a > 0) {
    Coverage all(width, height);
    forEach([&](const Glyph& glyph, const TextStyle&, int x, int y) { AddCoverage(all, glyph.shape, x, y); });
    if (made.outline.a > 0) all = Grow(all, made.outlineWidth * pixelsPerUnit);
    if (made.shadow.a > 0) {
      Vec2 offset = made.shadowOffset * pixelsPerUnit;
      // Rows of a bitmap count down, layout heights up: at one pixel a unit an offset of -2 puts
      // the shadow 2 rows lower.
      PaintShape(bitmap, all, int(std::lround(offset.x)), int(std::lround(-offset.y)), ToArgb(made.shadow));
    }
    if (made.outline.a > 0) PaintShape(bitmap, all, 0, 0, ToArgb(made.outline));
  }
  forEach([&](const Glyph& glyph, const TextStyle& style, int x, int y) {
    if (glyph.picture.width > 0) return PaintBitmap(bitmap, glyph.picture, x, y);
    Colour colour = white            ? Colour{}
                    : style.coloured ? ToneOf(style.colour, made.colour)
                                     : made.colour.WithAlpha(1);
    PaintShape(bitmap, glyph.shape, x, y, ToArgb(colour));
  });
  return bitmap;
}

}  // namespace engine
