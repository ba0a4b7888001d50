// A picture, or without one a plain rectangle of its colour.
//
// A picture with margins keeps its corners when it is stretched.
#pragma once

#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace engine {

// In templates: "horizontal", "vertical", "radial".
enum class Fill { Horizontal, Vertical, Radial };  // from the left, from below, clockwise from the top
bool ParseValue(Fill& out, std::string_view text);

class Image : public Graphic {
  TYPE(Image, Graphic)
  FIELD(picture, Ref<Sprite>);
  FIELD(tiled, bool);               // repeated at its own size in place of stretched
  FIELD(keepAspect, bool);          // as large as fits, centred
  FIELD_SET(fillAmount, 1, float);  // the part that is drawn, 0 to 1
  FIELD(fill, Fill);                // which way it grows
  FIELD(fillReversed, bool);        // from the other end

  void SetPicture(Ref<Sprite> sprite) { picture = std::move(sprite); }
  void SetNativeSize();  // the node takes the picture's size

  void Draw(Painter& painter) override;
  Vec2 PreferredSize() override;
  Rect PaintedRect() override;

 private:
  void DrawTiles(Painter& painter, const Rect& box);
  void DrawRadial(Painter& painter, const Rect& box, float amount);
};

}  // namespace engine
