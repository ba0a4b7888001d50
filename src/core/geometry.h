// Distances on the earth, a circle, and a grid of numbers that tolerates places outside.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/component.h"

namespace game {

// Over ground, between positions in degrees: x is the longitude, y the latitude.
double KilometresBetween(Vec2 a, Vec2 b);

struct Circle {
  Vec2 center;
  float radius = 0;
  static const Circle zero, one;

  friend Circle operator+(Circle c, Vec2 way) { return {c.center + way, c.radius}; }
  // A number changes the radius, whereas a Vec2 moves the centre and leaves the radius alone.
  friend Circle operator+(Circle c, float d) { return {c.center, c.radius + d}; }
  friend Circle operator*(Circle c, float d) { return {c.center, c.radius * d}; }
  friend Circle operator/(Circle c, float d) { return {c.center, c.radius / d}; }
  friend bool operator==(const Circle&, const Circle&) = default;
  bool Contains(Vec2 point) const {
    // A circle with radius 0 contains nothing, not even its centre; points on the rim count as
    // inside.
    return radius > 0 && (point - center).SquaredLength() <= radius * radius;
  }
  String ToString() const { return Concat("center:(", center.x, ", ", center.y, ") radius:", radius); }
};
// Defined outside the class because Circle is still incomplete inside it.
inline const Circle Circle::zero{};
inline const Circle Circle::one{{}, 1};

class Matrix_Int : public Component {
  TYPE(Matrix_Int, Component)
  FIELD(countH, int);
  FIELD(countV, int);
  FIELD(data, List<int>);

  void SetSize(int h, int v) {
    countH = h, countV = v;
    data = List<int>::NewEmpty();
    data.Data().assign(size_t(h) * size_t(v), 0);
  }
  // Cells lie row by row: with countH 4, (1, 2) is at 1 + 2 * 4 = 9. The check is needed for x,
  // too: (4, 0) would otherwise read index 4, which is (0, 1).
  int Get(int x, int y) const { return Holds(x, y) ? data[x + y * countH] : -1; }
  void Set(int x, int y, int value) {
    if (Holds(x, y)) data[x + y * countH] = value;
  }

 private:
  bool Holds(int x, int y) const { return x >= 0 && y >= 0 && x < countH && y < countV; }
};

}  // namespace game
