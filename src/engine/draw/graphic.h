// Whatever can be seen: it draws inside its node's rectangle.
//
// The walk of walk.h calls Draw for all graphics that are on the screen. Fields may be written at any time.
#pragma once

#include "engine/draw/drawable.h"
#include "engine/geometry.h"

namespace engine {

class Painter;

// How the colours of a picture reach the screen. In templates: "plain", "grey", "glow".
enum class Shade { Plain, Grey, Glow };  // Glow adds light
bool ParseValue(Shade& out, std::string_view text);

class Graphic : public Drawable {
  TYPE(Graphic, Drawable)
  FIELD_SET(colour, Colour{}, Colour);  // multiplies the picture's
  FIELD(touchable, bool);               // catches touches, and counts as "over the UI"
  FIELD(dropsPass, bool);               // but what is dropped on it falls to what lies below
  FIELD(shade, Shade);

  // Multiplies `colour`; for a button's looks and for fades, so that they never mix with the colour that a
  // screen sets.
  Colour tint;

  virtual void Draw(Painter& painter) {}
  Graphic* AsGraphic() final { return this; }
  // The size its content asks for; a layout group uses it.
  virtual Vec2 PreferredSize() { return {}; }
  // What it may paint, around the pivot at 0,0. The rectangle, unless it reaches beyond.
  virtual Rect PaintedRect() { return Owner().LocalRect(); }
};

}  // namespace engine
