// Positions on the earth and on its map.
//
// A map position is a part of the square Mercator map: x from 0 in the west to 1, y from 0 in the south to 1.
// The map services of China draw with an offset of their own (GCJ-02), so everything is drawn with it.
#pragma once

#include "core/geometry.h"
#include "engine/geometry.h"
#include "engine/object/string.h"

namespace game {

// Of a position in degrees: x is the longitude, y the latitude.
struct Vector2d {
  double x = 0, y = 0;
  Vector2d() = default;
  Vector2d(double x, double y) : x(x), y(y) {}
  Vector2d(Vec2 v) : x(v.x), y(v.y) {}
  operator Vec2() const { return {float(x), float(y)}; }
  friend Vector2d operator+(Vector2d a, Vector2d b) { return {a.x + b.x, a.y + b.y}; }
  friend Vector2d operator-(Vector2d a, Vector2d b) { return {a.x - b.x, a.y - b.y}; }
  friend Vector2d operator*(Vector2d a, double f) { return {a.x * f, a.y * f}; }
  friend Vector2d operator/(Vector2d a, double f) { return {a.x / f, a.y / f}; }
};

struct RealMapUtil {
  static constexpr double pi = 3.141592653589793;
  static constexpr double a = 6378245.0, ee = 0.006693421622965943;  // the ellipsoid of GCJ-02

  // Latitude first, as these services do; the results have the longitude in x.
  static Vector2d wgs84togcj02(double lat, double lon);
  static Vector2d transform(double lat, double lon) { return wgs84togcj02(lat, lon); }
  static Vector2d gcjtowgs84(double lat, double lon);
  static double transformLat(double x, double y);
  static double transformLon(double x, double y);

  static Vector2d MercatorProjectionLngLatToXY(Vector2d lngLat);
  static Vector2d MercatorProjectionXYToLngLat(Vector2d xy);
  static double DistanceBetweenPointsD(Vec2 a, Vec2 b) { return KilometresBetween(a, b); }

  // Servers get and give hundred-thousandths of a degree.
  static constexpr int COORDINATE_SCATE_RAT = 100000;
  static int LocationToServer(float degrees) { return int(degrees * COORDINATE_SCATE_RAT); }
  static float ServerToLocation(int value) { return float(value) / COORDINATE_SCATE_RAT; }
};

enum class RealMapProvider { AMap, GoogleMap };

// A service that draws maps. All pictures come through the map proxy.
class RealMapProviderBase {
 public:
  virtual ~RealMapProviderBase() = default;
  virtual const char* Name() const = 0;
  virtual Vector2d LngLatToCenter(Vec2 lngLat) const = 0;
  virtual Vector2d CenterToLngLat(Vector2d center) const = 0;
  virtual String Url(int x, int y, int zoom) const = 0;  // rows are counted from the south
};

class RealMapProvider_AMap : public RealMapProviderBase {
 public:
  const char* Name() const override { return "RealMapProvider_AMap"; }
  Vector2d LngLatToCenter(Vec2 lngLat) const override;
  Vector2d CenterToLngLat(Vector2d center) const override;
  String Url(int x, int y, int zoom) const override { return UrlOf("AMap", x, y, zoom); }

 protected:
  static String UrlOf(const char* service, int x, int y, int zoom);
};

class RealMapProvider_GoogleMap : public RealMapProvider_AMap {
 public:
  const char* Name() const override { return "RealMapProvider_GoogleMap"; }
  String Url(int x, int y, int zoom) const override { return UrlOf("GoogleMap", x, y, zoom); }
};

String SystemLanguageName();  // such as "ChineseSimplified"

}  // namespace game
