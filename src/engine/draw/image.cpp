/*
 * Draws a picture, or a plain rectangle, whole or up to fillAmount. Draw settles the box first,
 * then chooses between a fan of triangles, a plain fill, tiles and a single picture.
 */
#include "engine/draw/image.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "engine/draw/words.h"

namespace engine {

REGISTER(Image, "Image")

bool ParseValue(Fill& out, std::string_view text) {
  return ParseWord(out, text, {"horizontal", "vertical", "radial"});
}

Vec2 Image::PreferredSize() {
  return picture ? picture->size : Vec2{};
}

void Image::SetNativeSize() {
  if (picture) Owner().SetSize(picture->size);
}

Rect Image::PaintedRect() {
  Rect box = Owner().LocalRect();
  return picture ? picture->WithOverhang(box) : box;
}

// The smaller of the two scales wins: 50x50 in a box of 200x100 becomes 100x100, with 50 free on
// either side.
static Rect FitInto(const Rect& box, Vec2 size) {
  if (size.x <= 0 || size.y <= 0) return box;
  size *= std::min(box.w / size.x, box.h / size.y);
  return {box.x + (box.w - size.x) / 2, box.y + (box.h - size.y) / 2, size.x, size.y};
}

void Image::Draw(Painter& painter) {
  Rect box = painter.Box();
  if (picture && keepAspect) box = FitInto(box, picture->size);
  float amount = Clamp(fillAmount, 0, 1);
  if (amount <= 0) return;
  // A full circle is the whole rectangle, so it takes the ordinary way below.
  if (fill == Fill::Radial && amount < 1) return DrawRadial(painter, box, amount);

  Rect part{0, 0, 1, 1};
  // `part` is in parts of the box. An amount of 0.25 covers 0 to 0.25, or 0.75 to 1 when reversed.
  float& start = fill == Fill::Vertical ? part.y : part.x;
  (fill == Fill::Vertical ? part.h : part.w) = amount;
  if (fillReversed) start = 1 - amount;
  if (!picture) {
    painter.Fill({box.x + part.x * box.w, box.y + part.y * box.h, part.w * box.w, part.h * box.h}, colour);
  } else if (tiled && picture->size.x > 0 && picture->size.y > 0) {
    DrawTiles(painter, box);
  } else {
    painter.Draw(*picture, box, colour, part);
  }
}

// A picture larger than the box shows its middle.
void Image::DrawTiles(Painter& painter, const Rect& box) {
  Vec2 tile = picture->size;
  // A tile 100 wide in a box of 60 has 20 cut off on each side: it is placed 20 to the left and
  // only its part from 0.2 to 0.8 is drawn. In a box of 150 nothing is cut, and the second tile
  // shows its left half.
  Vec2 cut{std::max(0.f, tile.x - box.w) / 2, std::max(0.f, tile.y - box.h) / 2};
  for (float y = 0; y < box.h; y += tile.y) {
    for (float x = 0; x < box.w; x += tile.x) {
      Rect part{cut.x / tile.x, cut.y / tile.y, std::min(1.f, (box.w - x) / tile.x),
                std::min(1.f, (box.h - y) / tile.y)};
      painter.Draw(*picture, {box.x + x - cut.x, box.y + y - cut.y, tile.x, tile.y}, colour, part);
    }
  }
}

// A fan of triangles from the centre to the rectangle's edge.
void Image::DrawRadial(Painter& painter, const Rect& box, float amount) {
  // Static to reuse their memory from call to call, hence cleared first.
  static std::vector<Vertex> vertices;
  static std::vector<int> triangles;
  vertices.clear();
  triangles.clear();
  auto add = [&](Vec2 part) {  // from -1 to 1
    Vec2 unit = part / 2 + Vec2{0.5f, 0.5f};
    vertices.push_back({{box.x + unit.x * box.w, box.y + unit.y * box.h}, Colour{}, unit});
  };
  add({0, 0});
  auto addAt = [&](float turn) {  // clockwise from the top
    float angle = turn * 2 * 3.14159265f * (fillReversed ? -1.f : 1.f);
    Vec2 way{std::sin(angle), std::cos(angle)};
    // Dividing by the larger side pushes the point from the circle out to the square's edge: an
    // eighth of a turn lands on the corner 1,1.
    add(way / std::max(std::abs(way.x), std::abs(way.y)));
  };
  addAt(0);
  // Corners that the sweep has passed need their own points, or the triangles would cut them off.
  // An amount of 0.5 gives the centre, the top, two corners and the bottom: three triangles.
  for (float corner : {0.125f, 0.375f, 0.625f, 0.875f}) {
    if (corner < amount) addAt(corner);
  }
  addAt(amount);
  for (int i = 2; i < int(vertices.size()); ++i) triangles.insert(triangles.end(), {0, i - 1, i});
  painter.Triangles(picture.Get(), vertices, triangles, colour);
}

}  // namespace engine
