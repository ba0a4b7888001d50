// Free triangles. Slow without a graphics chip: pictures and text serve better wherever they can.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace engine {

struct Vertex {
  Vec2 at;  // around the pivot at 0,0
  Colour colour;
  Vec2 picture;  // 0,0 is the picture's lower left corner, 1,1 its upper right one
};

class MeshGraphic : public Graphic {
  TYPE(MeshGraphic, Graphic)
  FIELD(picture, Ref<Sprite>);
  std::vector<Vertex> vertices;
  std::vector<int> triangles;  // three each; none: the vertices in their order

  void Draw(Painter& painter) override;
  Rect PaintedRect() override;
};

}  // namespace engine
