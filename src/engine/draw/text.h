// Text in one or more lines, with marks inside:
//
//   <color=#RRGGBB> or <color=#RRGGBBAA> … </color>, <b> … </b>, <size=30> … </size>
//   `cRRGGBB … `C, the older form
//
// Marks nest, may stay open to the end, and a lone closer vanishes; what is no mark is shown as it stands.
// Sizes are right as soon as a field has changed.
#pragma once

#include <memory>

#include "engine/draw/graphic.h"

namespace engine {

struct TextLayout;

// In templates: "left", "centre", "right", "topleft", "top" … "bottomright".
enum class Align { TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight };
bool ParseValue(Align& out, std::string_view text);

class Text : public Graphic {
  TYPE(Text, Graphic)
  FIELD(text, String);
  FIELD(font, String);  // none is the usual one; see font.h
  FIELD_SET(fontSize, 24, float);
  FIELD(bold, bool);
  FIELD_SET(align, Align::Centre, Align);
  FIELD_SET(wrap, true, bool);  // at the node's width; a node without width never wraps
  FIELD(bestFit, bool);         // smaller, down to minSize, until it fits into the node
  FIELD_SET(minSize, 12, float);
  FIELD_SET(lineSpacing, 1, float);
  FIELD_SET(rich, true, bool);                      // off: marks are shown as they stand
  FIELD_SET(outline, Colour::FromRgba(0), Colour);  // none while its alpha is 0
  FIELD_SET(outlineWidth, 2, float);
  FIELD_SET(shadow, Colour::FromRgba(0), Colour);
  FIELD_SET(shadowOffset, (Vec2{0, -2}), Vec2);

  const String& GetText() const { return text; }
  void SetText(const String& value) { text = value; }

  float PreferredWidth();   // of its longest line, unwrapped
  float PreferredHeight();  // wrapped at the node's present width
  int LineCount();
  // For input fields, around the pivot at 0,0: where the caret stands before a byte of the text (lower end,
  // and the line's height), and the byte nearest to a point.
  Rect CaretAt(int byte);
  int ByteAt(Vec2 local);

  void Draw(Painter& painter) override;
  Vec2 PreferredSize() override { return {PreferredWidth(), PreferredHeight()}; }
  Rect PaintedRect() override;

  Text();
  ~Text() override;

 private:
  TextLayout& Layout();
  std::unique_ptr<TextLayout> layout_;
};

}  // namespace engine
