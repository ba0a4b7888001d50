// Points, rectangles, colours and transforms. One unit is one logical pixel, y grows upwards, angles are
// degrees counter-clockwise.
#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  friend bool operator==(const Vec2&, const Vec2&) = default;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  friend Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  Vec2& operator*=(float f) { return *this = *this * f; }
  float Length() const;
  float SquaredLength() const { return x * x + y * y; }
};
float Dot(Vec2 a, Vec2 b);
Vec2 Lerp(Vec2 a, Vec2 b, float t);
float Lerp(float a, float b, float t);
float Clamp(float value, float low, float high);

// Lower left corner and size.
struct Rect {
  float x = 0, y = 0, w = 0, h = 0;
  friend bool operator==(const Rect&, const Rect&) = default;
  float Right() const { return x + w; }
  float Top() const { return y + h; }
  Vec2 Size() const { return {w, h}; }
  Vec2 Centre() const { return {x + w / 2, y + h / 2}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < x + w && p.y >= y && p.y < y + h; }
  bool Overlaps(const Rect& o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
  Rect Intersect(const Rect& o) const;  // size 0 when they do not meet
};

// Parts from 0 to 1; data may bring more, drawing clamps.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Colour&, const Colour&) = default;
  friend Colour operator*(Colour x, Colour y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  static Colour FromRgba(uint32_t rrggbbaa);
  Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};
Colour Lerp(Colour a, Colour b, float t);

// Reads for templates: "10,-20"; "#ffc94d", "#ffc94d80" or "#fff". False when the text is no such value.
bool ParseValue(Vec2& out, std::string_view text);
bool ParseValue(Rect& out, std::string_view text);  // "x,y,w,h"
bool ParseValue(Colour& out, std::string_view text);

// x' = a x + c y + tx;  y' = b x + d y + ty
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  static Matrix Make(Vec2 position, float angle, Vec2 scale);
  Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  Vec2 ApplyVector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
  Matrix operator*(const Matrix& inner) const;  // inner first
  Matrix Inverse() const;                       // of a flat matrix: all points fall on one
  bool IsUpright() const { return b == 0 && c == 0; }
};

}  // namespace engine
