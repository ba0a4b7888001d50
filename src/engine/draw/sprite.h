// Pictures as the game knows them, loaded by path.
//
//   image->picture = Load<Sprite>("UI/MainUI/gold.png");
#pragma once

#include "engine/geometry.h"
#include "engine/resource/resource.h"

namespace engine {

class Texture;

class Sprite : public Resource {
  TYPE(Sprite, Resource)

  // In logical pixels; a picture drawn finer than that says so in the packer's index.
  Vec2 Size() const { return size; }
  // Widths of the border that keeps its size when the picture is stretched: x left, y bottom, w right, h top.
  bool HasMargins() const { return margins.x > 0 || margins.y > 0 || margins.w > 0 || margins.h > 0; }

  // Of PNG, JPEG or other common picture bytes; none when they are no picture.
  static Ref<Sprite> Decode(std::string_view bytes);
  // A plain stand-in, shown where a picture is missing.
  static Ref<Sprite> Missing();

  Ref<Texture> texture;
  Vec2 size;
  Rect margins;     // in logical pixels
  float scale = 1;  // texture pixels in one logical pixel

  Sprite();
  ~Sprite() override;
};

}  // namespace engine
