// A map of square pictures around a centre: one finger moves it, two or the wheel zoom, a double tap zooms
// in.
//
// It keeps the pictures that cover what is seen and one more on each side. While a gesture goes on they only
// move and stretch; new ones are fetched once it settles.
#pragma once

#include <deque>
#include <map>
#include <memory>

#include "engine/draw/image.h"
#include "engine/input/pointer.h"
#include "engine/tree/routine.h"
#include "ui/widgets/small_widgets.h"
#include "worldmap/map/geometry.h"

namespace game {

// One picture, from the map proxy or from the cache, which keeps it for some days.
class RealMapTile : public Component {
  TYPE(RealMapTile, Component)
  static constexpr int kSize = 256;
  FIELD(img, Ptr<Image>);  // hidden until there is a picture
  void Set(std::shared_ptr<RealMapProviderBase> provider, int x, int y, int zoom);
  void Enabled() override;
  void Disabled() override;

 private:
  String CacheKey() const;
  bool Show(const std::vector<uint8_t>& bytes);  // false for anything but a tile
  static Routine Download(Ptr<RealMapTile> self);
  void Stop();
  int x = 0, y = 0, zoom = 0;
  bool loaded = false;
  RoutineHandle download;
  std::shared_ptr<RealMapProviderBase> provider;
};

class RealMap : public Component, public HandlesDrag, public HandlesScroll, public HandlesClick {
  TYPE(RealMap, Component)
  FIELD(tileSeed, Ptr<RealMapTile>);
  FIELD(tilesRoot, Ptr<Node>);  // at the centre; its scale is the part between two zoom levels
  FIELD_SET(zoomMin, 3, int);
  FIELD_SET(zoomMax, 18, int);
  FIELD_SET(zoomf, 3, float);
  FIELD(logo, Ptr<ContentSwitcherUI>);
  RealMapProvider mapType = RealMapProvider::AMap;
  Vec2 lngLat;

  int zoom() const { return int(zoomf); }
  void Init() { Init(mapType, zoom(), lngLat); }
  void Init(RealMapProvider type, int zoom, Vec2 lngLat);
  void SetZoom(int zoom);
  void SetLngLat(Vec2 position);
  Vector2d GetLngLat() const { return provider->CenterToLngLat(center); }
  Vector2d GetLeftTopLngLat() const { return Corner(-0.5f, 0.5f); }
  Vector2d GetRightBottomLngLat() const { return Corner(0.5f, -0.5f); }
  Vec2 LngLatToMapPos(Vec2 position) const;  // from the view's centre

  void _SetZoom(float zoom);
  void _SetFakeZoom(float zoom);
  void SetCenter(Vector2d center, bool loadTile);
  const Vector2d& Center() const { return center; }
  int TileCount() const { return int(tileCache.size()); }

  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;
  void OnEndDrag(PointerEvent* event) override;
  void OnScroll(PointerEvent* event) override;
  void OnPointerClick(PointerEvent* event) override;
  void Disabled() override;  // a gesture ends with it

 private:
  using Key = std::tuple<int, int, int>;  // column, row, zoom
  Vector2d Corner(float x, float y) const;
  // From the centre to a place on the screen, in parts of the world.
  Vector2d OffsetTo(Vec2 screen) const;
  float Clamp(float zoom) const;
  Ptr<RealMapTile> TakeTile();
  void TakeTilesAround(int tx, int ty);  // and lets go of all others
  void Pinch(PointerEvent& event);
  static Routine _StartZoom(Ptr<RealMap> self, float endZoom, Vec2 anchor);

  float fakeZoomf = 3;
  Vector2d center;
  int scale = 8, size = 8 * RealMapTile::kSize;
  std::shared_ptr<RealMapProviderBase> provider;
  std::map<Key, Ptr<RealMapTile>> tileCache;
  std::deque<Ptr<RealMapTile>> freeTiles;
  std::map<int, Vec2> pointerPos;
  bool isDrag = false, isScale = false, isZoom = false;
  double lastClickTime = -1;
};

}  // namespace game
