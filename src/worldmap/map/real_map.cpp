/*
 * Keeps a centre and a zoom, and lays out the tiles that cover the view around them. _SetZoom
 * fixes the size of the world in pixels, and SetCenter uses it to shift tilesRoot, fetch what is
 * missing and place the tiles. Gestures call the same two, or _SetFakeZoom, which just stretches
 * what is there. Init has to come before anything that converts positions, since it makes the
 * provider.
 */
#include "worldmap/map/real_map.h"

#include <cmath>
#include <set>

namespace game {

REGISTER(RealMap, "RealMap")

constexpr int kTile = RealMapTile::kSize;

void RealMap::Init(RealMapProvider type, int zoom, Vec2 position) {
  mapType = type;
  bool isAMap = type == RealMapProvider::AMap;
  if (logo) logo->SetName(isAMap ? "AMap" : "GoogleMap");
  if (isAMap)
    provider = std::make_shared<RealMapProvider_AMap>();
  else
    provider = std::make_shared<RealMapProvider_GoogleMap>();
  // The zoom comes first, because SetLngLat picks and places tiles by scale and size.
  _SetZoom(float(zoom));
  SetLngLat(position);
}

void RealMap::SetZoom(int zoom) {
  _SetZoom(float(zoom));
  SetCenter(center, true);
}

void RealMap::SetLngLat(Vec2 position) {
  // Remembers the place last asked for, which Init without arguments goes back to. Gestures move
  // center and leave this alone.
  lngLat = position;
  SetCenter(provider->LngLatToCenter(position), true);
}

Vector2d RealMap::Corner(float x, float y) const {
  Vec2 view = Owner().Size(), stretched = tilesRoot->Scale();
  Vector2d offset{double(x * view.x / stretched.x), double(y * view.y / stretched.y)};
  return provider->CenterToLngLat(offset / size + center);
}

Vec2 RealMap::LngLatToMapPos(Vec2 position) const {
  Vector2d way = (provider->LngLatToCenter(position) - center) * size;
  return {float(way.x) * tilesRoot->Scale().x, float(way.y) * tilesRoot->Scale().y};
}

// --- zoom and tiles ---

float RealMap::Clamp(float zoom) const {
  return std::clamp(zoom, float(zoomMin), float(zoomMax));
}

void RealMap::_SetZoom(float zoom) {
  zoomf = fakeZoomf = Clamp(zoom);
  // The world is scale tiles wide: at zoom 16 that is 65536 tiles, or 16777216 pixels. From zoom
  // 23 on, size would no longer fit an int.
  scale = 1 << int(zoomf);
  size = scale * kTile;
  tilesRoot->SetScale(std::exp2(zoomf) / float(scale));
}

void RealMap::_SetFakeZoom(float zoom) {
  fakeZoomf = Clamp(zoom);
  // scale and size stay those of the last settled zoom, as the loaded tiles belong to it. From 3
  // to 3.5 the stretch is 2^3.5 / 8, about 1.41.
  tilesRoot->SetScale(std::exp2(fakeZoomf) / float(scale));
}

static int Wrap(int value, int count) {
  // The remainder of a negative number is negative in C++: with 8 columns, -1 stays -1 here and
  // becomes 7 below.
  value %= count;
  return value < 0 ? value + count : value;
}

Ptr<RealMapTile> RealMap::TakeTile() {
  if (freeTiles.empty()) return tileSeed->Owner().Copy(tilesRoot.Get())->Get<RealMapTile>();
  Ptr<RealMapTile> tile = freeTiles.front();
  freeTiles.pop_front();
  return tile;
}

void RealMap::SetCenter(Vector2d c, bool loadTile) {
  // Past an edge the centre comes in again at the opposite one: 1.2 becomes 0.2 and -0.1 becomes
  // 0.9.
  center = {c.x - std::floor(c.x), c.y - std::floor(c.y)};
  Vec2 stretched = tilesRoot->Scale();
  int tx = int(center.x * scale), ty = int(center.y * scale);
  Vector2d inside = center * size - Vector2d{double(tx) * kTile, double(ty) * kTile};
  tilesRoot->SetPosition({-float(inside.x) * stretched.x, -float(inside.y) * stretched.y});
  if (loadTile) TakeTilesAround(tx, ty);
  // The map goes round the world: each tile stands where it is nearest to the centre.
  auto place = [this](int tile, double middle) {
    // With 8 columns and the centre at 7.9, tile 0 gives (0.5 - 7.9) / 8, rounded to -1. It then
    // stands at 0 + 8 - 7 = 1 tile, just right of tile 7.
    int rounds = int(std::round((tile + 0.5 - middle) / scale));
    return float(tile - rounds * scale - int(middle)) * kTile;
  };
  for (auto& [key, tile] : tileCache) {
    auto [x, y, zoom] = key;
    tile->Owner().SetPosition({place(x, center.x * scale), place(y, center.y * scale)});
  }
}

void RealMap::TakeTilesAround(int tx, int ty) {
  Vec2 view = Owner().Size(), stretched = tilesRoot->Scale();
  // A view 1000 pixels wide, unstretched, gives 2, and with the spare column on both sides the
  // loop runs over 7 columns.
  int halfW = int(std::ceil(view.x / stretched.x / kTile * 0.5f));
  int halfH = int(std::ceil(view.y / stretched.y / kTile * 0.5f));
  std::set<Key> inView;
  for (int j = ty - halfH - 1; j <= ty + halfH + 1; ++j) {
    for (int i = tx - halfW - 1; i <= tx + halfW + 1; ++i) {
      Key key{Wrap(i, scale), Wrap(j, scale), zoom()};
      // At low zooms the loops can go round the world and meet a tile twice. The wrapped key is
      // then found in tileCache, so it gets one tile.
      inView.insert(key);
      if (tileCache.contains(key)) continue;
      Ptr<RealMapTile> tile = tileCache[key] = TakeTile();
      // Set comes before SetActive, so that the tile knows its place by the time it is enabled.
      tile->Set(provider, Wrap(i, scale), Wrap(j, scale), zoom());
      tile->Owner().SetActive(true);
    }
  }
  // The key holds the zoom too, so a new level sends back all tiles of the old one. They wait in
  // freeTiles for TakeTile.
  std::erase_if(tileCache, [&](auto& entry) {
    if (inView.count(entry.first)) return false;
    entry.second->Owner().SetActive(false);
    freeTiles.push_back(entry.second);
    return true;
  });
}

}  // namespace game
