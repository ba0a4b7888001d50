// Moving and zooming the map by hand.
#include <cmath>

#include "engine/tree/stage.h"
#include "worldmap/map/real_map.h"

namespace game {

// Screen pixels from the view's centre, less the stretch of tilesRoot, are map pixels; size makes
// them parts of the world. At zoom 3, unstretched, 256 pixels to the right are 256 / 2048 = 0.125.
Vector2d RealMap::OffsetTo(Vec2 screen) const {
  Vec2 way = screen - Stage::ScreenSize() * 0.5f - Owner().WorldRect().Centre();
  return Vector2d{double(way.x / tilesRoot->Scale().x), double(way.y / tilesRoot->Scale().y)} / size;
}

void RealMap::OnBeginDrag(PointerEvent* event) {
  if (isZoom) return;
  pointerPos[event->id] = event->position;
  // A second finger turns the drag into a pinch. Lifting one of the two does not bring the drag
  // back; that takes a new touch with no other finger down.
  isDrag = pointerPos.size() == 1;
  isScale = !isDrag;
}

void RealMap::OnDrag(PointerEvent* event) {
  if (isZoom) return;
  if (pointerPos.size() > 1) return Pinch(*event);
  if (!isDrag) return;
  Vec2 way = event->delta;
  Vector2d moved{double(way.x / tilesRoot->Scale().x), double(way.y / tilesRoot->Scale().y)};
  // The centre goes against the finger, so that the map follows it. Tiles are loaded on the way,
  // unlike in a pinch.
  SetCenter(center - moved / size, true);
}

// What lies between the fingers stays between them.
void RealMap::Pinch(PointerEvent& event) {
  auto first = pointerPos.begin(), second = std::next(first);
  // At least 1, so that neither the division nor the logarithm below meets a zero.
  auto distance = [&] { return std::max(1.f, (first->second - second->second).Length()); };
  float before = distance();
  pointerPos[event.id] = event.position;
  float after = distance();
  // Has to be measured before _SetFakeZoom, which changes the stretch that OffsetTo divides by. If
  // the distance grows from 100 to 200, the zoom rises by 1 and the centre moves half the way to
  // the middle.
  Vector2d middle = OffsetTo((first->second + second->second) * 0.5f);
  _SetFakeZoom(fakeZoomf + std::log2(after / before));
  SetCenter(center + middle * (1 - before / after), false);
}

void RealMap::OnEndDrag(PointerEvent* event) {
  isDrag = false;
  pointerPos.erase(event->id);
  if (!pointerPos.empty() || !isScale) return;
  // With the last finger gone the zoom settles on a whole level, 14.6 on 15, and tiles of that
  // level are loaded.
  _SetZoom(std::nearbyint(fakeZoomf));
  SetCenter(center, true);
  isScale = false;
}

void RealMap::Disabled() {
  pointerPos.clear();
  isDrag = false;
  if (!isScale && !isZoom) return;
  // Left set, isZoom would make the gesture handlers return early from then on.
  isScale = isZoom = false;
  _SetZoom(std::nearbyint(fakeZoomf));
  SetCenter(center, true);
}

void RealMap::OnScroll(PointerEvent* event) {
  if (isDrag || isScale || isZoom) return;
  bool goesIn = event->wheel.y > 0;
  if (goesIn ? zoom() >= zoomMax : zoom() <= zoomMin) return;
  _SetZoom(zoomf + (goesIn ? 1 : -1));
  SetCenter(center, true);
}

void RealMap::OnPointerClick(PointerEvent* event) {
  constexpr double kPause = 0.5;
  if (isDrag || isScale || isZoom) return;
  if (lastClickTime < 0 || Clock::RealTime() - lastClickTime > kPause) {
    lastClickTime = Clock::RealTime();
    return;
  }
  if (zoom() >= zoomMax) return;
  // Set before the routine starts and cleared at its end, so that no other gesture changes the
  // zoom meanwhile.
  isZoom = true;
  StartRoutine(_StartZoom(this, zoomf + 1, event->position));
}

Routine RealMap::_StartZoom(Ptr<RealMap> self, float endZoom, Vec2 anchor) {
  constexpr double kDuration = 0.2;
  float startZoom = self->zoomf;
  double begun = Clock::Time();
  while (Clock::Time() < begun + kDuration) {
    float z = startZoom + float((Clock::Time() - begun) / kDuration) * (endZoom - startZoom);
    Vector2d way = self->OffsetTo(anchor);
    // The share of the way to the anchor that keeps it in place on the screen: one level further
    // in would be 1 - 1/2 = 0.5. It needs the old fakeZoomf, so it comes before _SetFakeZoom.
    double part = 1 - std::exp2(self->fakeZoomf - z);
    self->_SetFakeZoom(z);
    self->SetCenter(self->center + way * part, false);
    co_await NextFrame();
    // The map may have been destroyed during the wait.
    if (!self) co_return;
  }
  self->_SetZoom(endZoom);
  self->SetCenter(self->center, true);
  self->isZoom = false;
}

}  // namespace game
