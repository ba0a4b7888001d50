/*
 * Does the arithmetic of points, rectangles, colours and transforms, and reads the first three
 * from text. Points and rectangles are read by ParseNumbers, colours as hexadecimal digits that
 * end in FromRgba. The ParseValue functions write to `out` only once the whole text has proved
 * valid, so a failed read leaves the old value.
 */
#include "engine/geometry.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

float Vec2::Length() const {
  return std::sqrt(x * x + y * y);
}
float Dot(Vec2 a, Vec2 b) {
  return a.x * b.x + a.y * b.y;
}
float Lerp(float a, float b, float t) {
  // `t` is not limited: Lerp(10, 20, 1.5) is 25.
  return a + (b - a) * t;
}
Vec2 Lerp(Vec2 a, Vec2 b, float t) {
  return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t)};
}
float Clamp(float value, float low, float high) {
  return value < low ? low : value > high ? high : value;
}

Colour Lerp(Colour a, Colour b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

Rect Rect::Intersect(const Rect& o) const {
  float left = std::max(x, o.x), bottom = std::max(y, o.y);
  float right = std::min(Right(), o.Right()), top = std::min(Top(), o.Top());
  // Spans 0 to 10 and 20 to 30 give left 20 and right 10, and the width of -10 becomes 0. Each
  // axis is treated alone, so rectangles that are apart only sideways keep a height.
  return {left, bottom, std::max(0.f, right - left), std::max(0.f, top - bottom)};
}

Colour Colour::FromRgba(uint32_t rgba) {
  return {(rgba >> 24) / 255.f, ((rgba >> 16) & 255) / 255.f, ((rgba >> 8) & 255) / 255.f,
          (rgba & 255) / 255.f};
}

static bool ParseNumbers(std::string_view text, float* out, int count) {
  const char* at = text.data();
  const char* end = at + text.size();
  for (int i = 0; i < count; ++i) {
    while (at < end && *at == ' ') ++at;
    // std::from_chars takes a minus, but no plus.
    if (at < end && *at == '+') ++at;
    auto result = std::from_chars(at, end, out[i]);
    if (result.ec != std::errc()) return false;
    at = result.ptr;
    while (at < end && *at == ' ') ++at;
    if (i + 1 < count && (at == end || *at++ != ',')) return false;
  }
  return at == end;
}

bool ParseValue(Vec2& out, std::string_view text) {
  float n[2];
  if (!ParseNumbers(text, n, 2)) return false;
  out = {n[0], n[1]};
  return true;
}

bool ParseValue(Rect& out, std::string_view text) {
  float n[4];
  if (!ParseNumbers(text, n, 4)) return false;
  out = {n[0], n[1], n[2], n[3]};
  return true;
}

bool ParseValue(Colour& out, std::string_view text) {
  if (text.empty() || text[0] != '#') return false;
  text.remove_prefix(1);
  uint32_t value = 0;
  auto result = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (result.ec != std::errc() || result.ptr != text.data() + text.size()) return false;
  if (text.size() == 3) {
    // Times 17 doubles a digit, c to cc, so #fc4 reads as #ffcc44.
    value = ((value >> 8) * 17 << 16) | (((value >> 4) & 15) * 17 << 8) | ((value & 15) * 17);
  } else if (text.size() == 8) {
    out = Colour::FromRgba(value);
    return true;
  } else if (text.size() != 6) {
    return false;
  }
  out = Colour::FromRgba(value << 8 | 255);
  return true;
}

// Scales, then turns, then moves: with angle 90 and scale 2,1 the point 1,0 goes to 2,0, then to
// 0,2, and then on by `position`.
Matrix Matrix::Make(Vec2 position, float angle, Vec2 scale) {
  if (angle == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
  float radians = angle * 3.14159265358979f / 180;
  float sine = std::sin(radians), cosine = std::cos(radians);
  return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
}

Matrix Matrix::operator*(const Matrix& i) const {
  // The inner shift passes through the outer axes: under a scale of 2 and a shift of 10, an inner
  // tx of 3 ends at 16.
  return {a * i.a + c * i.b, b * i.a + d * i.b,        a * i.c + c * i.d,
          b * i.c + d * i.d, a * i.tx + c * i.ty + tx, b * i.tx + d * i.ty + ty};
}

Matrix Matrix::Inverse() const {
  float det = a * d - b * c;
  if (det == 0) return {0, 0, 0, 0, 0, 0};
  // The shift is undone in the inverted axes: a scale of 2 with tx 10 gives a scale of 0.5 with tx
  // -5.
  return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
}

}  // namespace engine
