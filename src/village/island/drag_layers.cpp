/*
 * Moves and scales a stack of layers together, each by its own rate, and keeps the main layer
 * within limits. OnBeginDrag must come before OnDrag, as it sets the limits and the start
 * position; SetMainLayerPos does both steps itself.
 */
#include "village/island/drag_layers.h"

#include <utility>

#include "engine/tree/stage.h"

namespace game {

REGISTER(DragLayers, "DragLayers")

void DragLayers::Created() {
  for (int i = 0; i < objects.Count(); ++i) layers.push_back({objects[i], i < rates.Count() ? rates[i] : 1});
}

void DragLayers::Started() {
  screen = Stage::ScreenSize();
  for (DragLayer& layer : layers) layer.oldPos = layer.obj->WorldPosition();
}

// In a window that has grown the island's edge would lie on the screen.
void DragLayers::Frame() {
  // Setting the main layer to its own position renews the limits and clamps it to them.
  Vec2 before = std::exchange(screen, Stage::ScreenSize());
  if (before != screen) SetMainLayerPos(mainLayer().obj->WorldPosition());
}

void DragLayers::OnBeginDrag() {
  Node* main = mainLayer().obj.Get();
  Rect area = main->WorldRect();
  Vec2 half = Stage::ScreenSize() * 0.5f, position = main->WorldPosition(), old = mainLayer().oldPos;
  // At min the picture's right and top edges meet the screen's, at max its left and bottom ones.
  min = position + half - Vec2{area.Right(), area.Top()};
  max = position - half - Vec2{area.x, area.y};
  // A picture no larger than the screen has no room to move, so it goes back to its first place.
  if (min.x >= max.x) min.x = max.x = old.x;
  if (min.y >= max.y) min.y = max.y = old.y;
  layerDownPos = position;
}

void DragLayers::OnDrag(Vec2 curPos, Vec2 downPos) {
  if (dragAllow) MoveTo(layerDownPos + (curPos - downPos) * mainLayer().rate);
}

void DragLayers::SetMainLayerPos(Vec2 targetPos) {
  OnBeginDrag();
  MoveTo(targetPos);
}

void DragLayers::MoveTo(Vec2 position) {
  position = {Clamp(position.x, min.x, max.x), Clamp(position.y, min.y, max.y)};
  // At a main rate of 1, a layer with rate 0.5 goes 50 when the main one goes 100.
  Vec2 way = (position - mainLayer().oldPos) / mainLayer().rate;
  for (DragLayer& layer : layers) layer.obj->SetWorldPosition(layer.oldPos + way * layer.rate);
}

void DragLayers::SetZoom(float scaleRate) {
  // At zoom 2 a layer with rate 0.5 gets scale 1.5; at zoom 1 all have scale 1.
  for (DragLayer& layer : layers) layer.obj->SetScale((scaleRate - 1) * layer.rate + 1);
}

}  // namespace game
