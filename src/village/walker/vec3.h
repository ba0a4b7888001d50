// Points and ways in space: x and z lie on the ground, y goes up.
#pragma once

#include <cmath>

namespace game {

struct Vec3 {
  float x = 0, y = 0, z = 0;
  friend bool operator==(const Vec3&, const Vec3&) = default;
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  Vec3 Unit() const { return Length() > 0 ? *this * (1 / Length()) : *this; }
  Vec3 Flat() const { return {x, 0, z}; }
};
inline float Dot(Vec3 a, Vec3 b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}

}  // namespace game
