/*
 * Gives the distance over the ground by combining a north-south and an east-west arc as the sides
 * of a right angle.
 */
#include "core/geometry.h"

#include <algorithm>
#include <cmath>

namespace game {

REGISTER(Matrix_Int, "Matrix_Int")

double KilometresBetween(Vec2 a, Vec2 b) {
  using std::sin, std::cos;
  constexpr double kDegree = 3.141592653589793 / 180, kRadius = 6371;
  // Rounding can lift the cosine of equal points just above 1, where acos gives NaN.
  auto arc = [](double cosine) { return std::acos(std::min(1.0, cosine)); };
  double lat1 = double(a.y) * kDegree, lat2 = double(b.y) * kDegree, across = double(a.x - b.x) * kDegree;
  auto along = [&](double lat) {
    return arc(sin(lat) * sin(lat) + cos(lat) * cos(lat) * cos(across)) * kRadius;
  };
  double north = arc(sin(lat1) * sin(lat2) + cos(lat1) * cos(lat2)) * kRadius;
  double east = (along(lat1) + along(lat2)) * 0.5;
  return std::sqrt(east * east + north * north);
}

}  // namespace game
