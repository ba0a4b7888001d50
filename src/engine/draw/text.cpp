/*
 * Shows a text and answers where its characters stand. Layout() builds the lines when first asked
 * and again once a field, the room or the pixel scale differs from what they were built with, so
 * the other methods call it first and never keep its lines. Draw takes a picture for each line
 * from the layout; CaretAt and ByteAt walk the same lines between bytes and places. Heights go up
 * in rectangles, while a line's top counts downwards.
 */
#include "engine/draw/text.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/font.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_layout.h"
#include "engine/draw/words.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(Text, "Text")

bool ParseValue(Align& out, std::string_view text) {
  return ParseWord(
      out, text,
      {"topleft", "top", "topright", "left", "centre", "right", "bottomleft", "bottom", "bottomright"});
}

Text::Text() = default;
Text::~Text() = default;

// 0 left or top, 1 right or bottom.
static Vec2 AlignParts(Align align) {
  // Three columns to a row: Right is 5, so column 2 and row 1 give {1, 0.5}.
  int column = int(align) % 3, row = int(align) / 3;
  return {float(column) / 2, float(row) / 2};
}

TextLayout& Text::Layout() {
  Vec2 room;
  if (wrap || bestFit) room = Owner().Size();
  // Without bestFit the height has no say, so a node that only grows taller keeps its layout.
  if (!bestFit) room.y = 0;
  float pixelsPerUnit = Stage::PixelsPerUnit();
  if (layout_) {
    const TextLayout& l = *layout_;
    if (l.text == text && l.font == font && l.fontSize == fontSize && l.bold == bold && l.wrap == wrap &&
        l.room == room && l.bestFit == bestFit && l.minSize == minSize && l.lineSpacing == lineSpacing &&
        l.rich == rich && l.pixelsPerUnit == pixelsPerUnit) {
      return *layout_;
    }
  }
  layout_ = std::make_unique<TextLayout>();
  TextLayout& l = *layout_;
  l.text = text, l.font = font, l.fontSize = fontSize, l.bold = bold, l.wrap = wrap, l.room = room;
  l.bestFit = bestFit, l.minSize = minSize, l.lineSpacing = lineSpacing, l.rich = rich;
  l.pixelsPerUnit = pixelsPerUnit;
  l.Build();
  return l;
}

float Text::PreferredWidth() {
  return std::ceil(Layout().naturalWidth);
}
float Text::PreferredHeight() {
  return std::ceil(Layout().height);
}
int Text::LineCount() {
  return int(Layout().lines.size());
}

// The upper left corner of a line.
static Vec2 PlaceOf(const TextLayout& layout, const TextLine& line, const Rect& box, Align align) {
  Vec2 part = AlignParts(align);
  return {box.x + (box.w - line.width) * part.x, box.Top() - (box.h - layout.height) * part.y - line.top};
}

Rect Text::PaintedRect() {
  TextLayout& layout = Layout();
  Rect box = Owner().LocalRect();
  Vec2 part = AlignParts(align);
  float margin = fontSize * 0.2f + outlineWidth + std::abs(shadowOffset.x) + std::abs(shadowOffset.y);
  return {box.x + (box.w - layout.width) * part.x - margin,
          box.y + (box.h - layout.height) * (1 - part.y) - margin, layout.width + 2 * margin,
          layout.height + 2 * margin};
}

void Text::Draw(Painter& painter) {
  TextLayout& layout = Layout();
  // Alpha is left out, so fading alone keeps the pictures. A new look drops them but not the line
  // breaks.
  TextLook look{colour.WithAlpha(1), outline, shadow, outlineWidth, shadowOffset};
  if (!(layout.look == look)) {
    layout.look = look;
    for (TextLine& line : layout.lines) line.picture = nullptr;
  }
  float pixel = 1 / layout.pixelsPerUnit;
  for (TextLine& line : layout.lines) {
    if (line.first == line.end) continue;
    Vec2 corner = PlaceOf(layout, line, painter.Box(), align);
    if (!painter.Shows({corner.x, corner.y - line.height, line.width, line.height})) continue;
    int margin = 0;
    Texture& picture = layout.PictureOf(line, look, margin);
    // With letters 20 high and a spacing of 1.5 the line is 30 high, and 5 stay free above the
    // letters and below.
    float spare = (line.height - line.size * (Font::kAscent + Font::kDescent)) / 2;  // of the line spacing
    Rect place{corner.x - float(margin) * pixel, 0, float(picture.Width()) * pixel,
               float(picture.Height()) * pixel};
    place.y = corner.y - spare + float(margin) * pixel - place.h;
    // A white picture takes the whole colour, one with colours in it only the alpha.
    painter.Draw(picture, place, line.white ? colour : Colour{}.WithAlpha(colour.a));
  }
}

Rect Text::CaretAt(int byte) {
  TextLayout& layout = Layout();
  Rect box = Owner().LocalRect();
  if (layout.lines.empty()) {
    Vec2 part = AlignParts(align);
    float height = fontSize * (Font::kAscent + Font::kDescent);
    return {box.x + box.w * part.x, box.y + (box.h - height) * (1 - part.y), 0, height};
  }
  const auto& chars = layout.content.chars;
  // The first character at or after the byte; a byte inside a mark thus leads to the one shown
  // behind it.
  size_t index = 0;
  while (index < chars.size() && int(chars[index].byte) < byte) ++index;
  const TextLine* line = &layout.lines.back();
  for (const TextLine& candidate : layout.lines) {
    if (int(index) <= candidate.end) {
      line = &candidate;
      // At a soft break the caret belongs before the next line's first character.
      bool soft = int(index) == candidate.end && index < chars.size() && chars[index].code != '\n';
      // A '\n' or the text's end keeps the caret on this line.
      if (!soft) break;
    }
  }
  Vec2 corner = PlaceOf(layout, *line, box, align);
  for (int i = line->first; i < int(index); ++i) corner.x += layout.Advance(chars[size_t(i)]);
  return {corner.x, corner.y - line->height, 0, line->height};
}

int Text::ByteAt(Vec2 local) {
  TextLayout& layout = Layout();
  if (layout.lines.empty()) return 0;
  Rect box = Owner().LocalRect();
  const TextLine* line = &layout.lines.front();
  for (const TextLine& candidate : layout.lines) {
    // Lines go down, so the last one whose top lies above the point wins; above all of them it is
    // the first.
    if (local.y < PlaceOf(layout, candidate, box, align).y) line = &candidate;
  }
  float x = PlaceOf(layout, *line, box, align).x;
  const auto& chars = layout.content.chars;
  for (int i = line->first; i < line->end; ++i) {
    float advance = layout.Advance(chars[size_t(i)]);
    // A character 8 wide at 10 is taken for points left of 14, else the next.
    if (local.x < x + advance / 2) return int(chars[size_t(i)].byte);
    x += advance;
  }
  // Right of a line's end: the byte of its '\n' or of the next line's first character, in the last
  // line the text's end.
  return line->end < int(chars.size()) ? int(chars[size_t(line->end)].byte) : int(text.size());
}

}  // namespace engine
