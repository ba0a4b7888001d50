// A stack of pictures that moves with the finger, the far ones less than the near ones. The main layer always
// covers the screen.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace game {

struct DragLayer {
  Ptr<Node> obj;
  float rate = 1;  // how much it moves and scales
  Vec2 oldPos;     // where it stood at first
};

class DragLayers : public Component {
  TYPE(DragLayers, Component)
  FIELD(objects, List<Ptr<Node>>);  // the first one is the main layer
  FIELD(rates, List<float>);        // 1 where there is none

  std::vector<DragLayer> layers;
  bool dragAllow = true;
  Rect ring;  // around what a lesson points at
  // A finger that was pressed there may shake as it taps.
  bool IsTapExpected(Vec2 press) const { return !dragAllow || ring.Contains(press); }

  void Created() override;  // a view may zoom them before their first frame
  void Started() override;
  void Frame() override;
  DragLayer& mainLayer() { return layers.front(); }
  void OnBeginDrag();
  void OnDrag(Vec2 curPos, Vec2 downPos);
  void SetMainLayerPos(Vec2 targetPos);
  void SetZoom(float scaleRate);

 private:
  void MoveTo(Vec2 position);
  Vec2 layerDownPos, min, max, screen;
};

}  // namespace game
