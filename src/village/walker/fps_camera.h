// A free camera for looking about in space: W A S D or the arrows move it, the wheel lifts it, a drag with
// the mouse turns it.
#pragma once

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/component.h"
#include "village/walker/vec3.h"

namespace game {

class FPSCamera : public Component {
  TYPE(FPSCamera, Component)
  FIELD_SET(speed, 0.5f, float);  // units a frame
  Vec3 position;
  float yaw = 0;    // degrees to the right of z, about its own upright axis
  float pitch = 0;  // of what it carries: degrees downwards
  void Frame() override;

 private:
  Vec2 prepos;
};

}  // namespace game
