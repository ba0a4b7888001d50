/*
 * Hands its vertices and triangles to the painter, and measures the box around them afresh at each
 * call.
 */
#include "engine/draw/mesh.h"

#include <algorithm>

#include "engine/draw/painter.h"

namespace engine {

REGISTER(MeshGraphic, "MeshGraphic")

void MeshGraphic::Draw(Painter& painter) {
  if (!vertices.empty()) painter.Triangles(picture.Get(), vertices, triangles, colour);
}

Rect MeshGraphic::PaintedRect() {
  if (vertices.empty()) return {};
  // Starts from a real vertex, as starting from 0,0 would stretch the box to the pivot.
  Vec2 low = vertices[0].at, high = low;
  for (const Vertex& vertex : vertices) {
    low = {std::min(low.x, vertex.at.x), std::min(low.y, vertex.at.y)};
    high = {std::max(high.x, vertex.at.x), std::max(high.y, vertex.at.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
