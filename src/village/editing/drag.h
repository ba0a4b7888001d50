// Lets the finger carry a building, and the rest of its row, over the grid. A tap on it without a drag puts
// it down.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/tree/node.h"
#include "village/input/touch_source.h"

namespace game {

class Bd_DragByRay : public Component {
  TYPE(Bd_DragByRay, Component)
  void Enabled() override;
  void Disabled() override;

  bool IsOverlapAnyone(const ARPGTouch& touch) const;
  void OnMouse_Down(ARPGTouch* touch);
  void OnMouse_Drag(ARPGTouch* touch);
  void OnMouse_Up(ARPGTouch* touch);

 private:
  void CarryTo(Vec2 cell);
  Ref<ARPGInput_Touch> input;
  Vec2 offset;  // of the finger's cell from the building's
  bool go = false, isDraging = false, BackupMapFingerGesturesState = true;
  std::vector<Vec2> posDeltaList;  // of the row's other buildings
};

}  // namespace game
