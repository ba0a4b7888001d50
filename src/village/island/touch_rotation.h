// Turns what a finger drags across, and stops its own turning meanwhile.
#pragma once

#include "engine/input/pointer.h"
#include "ui/effects/animations.h"

namespace game {

class TouchRotation : public Component, public HandlesDrag {
  TYPE(TouchRotation, Component)
  FIELD(autoRotation, Ptr<AutoRotation>);  // may be none
  FIELD(rObj, Ptr<Node>);
  void OnBeginDrag(PointerEvent* event) override { TurnItself(false); }
  void OnDrag(PointerEvent* event) override { rObj->SetAngle(rObj->Angle() - event->delta.x); }
  void OnEndDrag(PointerEvent* event) override { TurnItself(true); }

 private:
  void TurnItself(bool turns) {
    if (autoRotation) autoRotation->SetEnabled(turns);
  }
};

}  // namespace game
