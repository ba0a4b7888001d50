/*
 * Moves the camera by its yaw alone, whatever its pitch, and turns it by the mouse's way since the
 * last frame.
 */
#include "village/walker/fps_camera.h"

#include <numbers>

#include "engine/input/input.h"

namespace game {

REGISTER(FPSCamera, "FPSCamera")

void FPSCamera::Frame() {
  float angle = yaw * std::numbers::pi_v<float> / 180;
  // At yaw 0 forward is +z and right is +x; at 90 they are +x and -z.
  Vec3 forward{std::sin(angle), 0, std::cos(angle)}, right{forward.z, 0, -forward.x};
  auto held = [](int key, int letter) { return float(Input::IsKeyHeld(key) || Input::IsKeyHeld(letter)); };
  position = position + forward * (speed * (held(kKeyUp, 'w') - held(kKeyDown, 's'))) +
             right * (speed * (held(kKeyRight, 'd') - held(kKeyLeft, 'a'))) + Vec3{0, Input::Wheel().y, 0};
  // The drag starts here, so its first step leaves out the way the mouse went unpressed.
  if (Input::MouseWentDown()) prepos = Input::MousePosition();
  if (!Input::IsMouseHeld()) return;
  Vec2 way = Input::MousePosition() - prepos;
  prepos = Input::MousePosition();
  pitch -= way.y;
  yaw += way.x;
}

}  // namespace game
