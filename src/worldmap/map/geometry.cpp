/*
 * Turns longitude and latitude into places on the square Mercator map and back, and builds the
 * address of a tile's picture. On the way in, a position is moved by the Chinese offset, projected
 * to radians, then brought to the range 0 to 1; the way back undoes these steps in reverse order.
 * The offset functions take latitude first but return longitude in x, so swapped arguments compile
 * and give a wrong place.
 */
#include "worldmap/map/geometry.h"

#include <cmath>

#include "core/text_util.h"
#include "net/urls.h"

namespace game {

using std::abs, std::sin, std::sqrt;

// --- the offset of China's maps ---

static double Waves(double x) {
  constexpr double pi = RealMapUtil::pi;
  return (20 * sin(6 * x * pi) + 20 * sin(2 * x * pi)) * 2 / 3;
}

// The result is in metres, for x and y in degrees from 105 east, 35 north. At that point itself it
// is -100, and transformLon gives 300.
double RealMapUtil::transformLat(double x, double y) {
  return -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + Waves(x) +
         (20 * sin(y * pi) + 40 * sin(y / 3 * pi)) * 2 / 3 +
         (160 * sin(y / 12 * pi) + 320 * sin(y * pi / 30)) * 2 / 3;
}

double RealMapUtil::transformLon(double x, double y) {
  return 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + Waves(x) +
         (20 * sin(x * pi) + 40 * sin(x / 3 * pi)) * 2 / 3 +
         (150 * sin(x / 12 * pi) + 300 * sin(x / 30 * pi)) * 2 / 3;
}

Vector2d RealMapUtil::wgs84togcj02(double lat, double lon) {
  if (lon < 72.004 || lon > 137.8347 || lat < 0.8293 || lat > 55.8271) return {lon, lat};
  double x = lon - 105, y = lat - 35, radLat = lat / 180 * pi;
  double magic = 1 - ee * sin(radLat) * sin(radLat), sqrtMagic = sqrt(magic);
  // Metres are divided by the length of a degree on the ellipsoid: -100 at latitude 35 becomes
  // about -0.0009 degrees.
  double dLat = transformLat(x, y) * 180 / ((a * (1 - ee)) / (magic * sqrtMagic) * pi);
  double dLon = transformLon(x, y) * 180 / (a / sqrtMagic * std::cos(radLat) * pi);
  return {lon + dLon, lat + dLat};
}

// Subtracts the offset found at the already shifted point, so the result is close but not exact.
// Outside the box of wgs84togcj02 the position comes back unchanged.
Vector2d RealMapUtil::gcjtowgs84(double lat, double lon) {
  Vector2d t = transform(lat, lon);
  return {lon * 2 - t.x, lat * 2 - t.y};
}

// --- the map ---

Vector2d RealMapUtil::MercatorProjectionLngLatToXY(Vector2d p) {
  return {p.x * pi / 180, std::log(std::tan((p.y + 90) * pi / 360))};
}

Vector2d RealMapUtil::MercatorProjectionXYToLngLat(Vector2d p) {
  return {p.x * 180 / pi, (2 * std::atan(std::exp(p.y)) - pi / 2) * 180 / pi};
}

Vector2d RealMapProvider_AMap::LngLatToCenter(Vec2 p) const {
  Vector2d m = RealMapUtil::MercatorProjectionLngLatToXY(RealMapUtil::wgs84togcj02(p.y, p.x));
  return m / (2 * RealMapUtil::pi) + Vector2d{0.5, 0.5};
}

Vector2d RealMapProvider_AMap::CenterToLngLat(Vector2d center) const {
  Vector2d m = (center - Vector2d{0.5, 0.5}) * (2 * RealMapUtil::pi);
  Vector2d q = RealMapUtil::MercatorProjectionXYToLngLat(m);
  return RealMapUtil::gcjtowgs84(q.y, q.x);
}

// Turns rows counted from the south into rows from the north: at zoom 3, row 0 becomes 7.
String RealMapProvider_AMap::UrlOf(const char* service, int x, int y, int zoom) {
  return Concat(Urls::MapProxy(), "map.ashx?t=", service, "&x=", x, "&y=", (int64_t(1) << zoom) - 1 - y,
                "&z=", zoom, "&l=", SystemLanguageName());
}

String SystemLanguageName() {
  switch (GameUtil::GetSystemLanguage()) {
    case GameUtil::SystemLanguage::English:
      return "English";
    case GameUtil::SystemLanguage::Chinese:
      return "Chinese";
    case GameUtil::SystemLanguage::ChineseTraditional:
      return "ChineseTraditional";
    default:
      return "ChineseSimplified";
  }
}

}  // namespace game
