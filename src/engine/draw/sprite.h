// Pictures as the game knows them, loaded by path.
//
//   image->picture = Load<Sprite>("UI/MainUI/gold.png");
#pragma once

#include "engine/draw/bitmap.h"
#include "engine/geometry.h"
#include "engine/resource/resource.h"

namespace engine {

class Texture;

class Sprite : public Resource {
  TYPE(Sprite, Resource)
  Ref<Texture> texture;
  Vec2 size;         // in logical pixels, without the overhang
  float scale = 1;   // texture pixels in one logical pixel
  Borders margins;   // in texture pixels: they keep their size when the picture is stretched
  Borders overhang;  // in texture pixels: shadow and glow, drawn outside the widget's rectangle

  bool HasMargins() const { return margins.left || margins.top || margins.right || margins.bottom; }
  // The rectangle of the whole picture when its inner part fills `inner`.
  Rect WithOverhang(const Rect& inner) const;

  static Ref<Sprite> Make(Bitmap bitmap);
  // Of PNG, JPEG or other common picture bytes; none when they are no picture.
  static Ref<Sprite> Decode(std::string_view bytes);
  // A plain stand-in, shown where a picture is missing.
  static Ref<Sprite> Missing();

  Sprite();
  ~Sprite() override;
};

}  // namespace engine
