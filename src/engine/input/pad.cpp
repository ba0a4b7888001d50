/*
 * Keeps one game controller open through SDL and samples it once a frame. ReadFrame finds or drops
 * the pad, then stores the stick and the buttons. The getters only look at what was stored for
 * this frame and the one before, so a press shorter than a frame can go unseen.
 */
#include "engine/input/pad.h"

#include <SDL.h>

#include <cmath>

namespace engine {
namespace {

constexpr float kAtRest = 0.2f;  // sticks never come back to their exact middle
constexpr int kLookAgain = 60;   // frames between two looks for a pad

// In the order of Pad::Button, which indexes it.
constexpr SDL_GameControllerButton kNames[Pad::kButtons] = {SDL_CONTROLLER_BUTTON_A,
                                                            SDL_CONTROLLER_BUTTON_B,
                                                            SDL_CONTROLLER_BUTTON_X,
                                                            SDL_CONTROLLER_BUTTON_Y,
                                                            SDL_CONTROLLER_BUTTON_LEFTSHOULDER,
                                                            SDL_CONTROLLER_BUTTON_RIGHTSHOULDER,
                                                            SDL_CONTROLLER_BUTTON_DPAD_UP,
                                                            SDL_CONTROLLER_BUTTON_DPAD_RIGHT,
                                                            SDL_CONTROLLER_BUTTON_DPAD_DOWN,
                                                            SDL_CONTROLLER_BUTTON_DPAD_LEFT};

SDL_GameController* pad = nullptr;
int untilLook = 0;
Vec2 stick;
bool held[Pad::kButtons], before[Pad::kButtons];

void FindPad() {
  if (pad && !SDL_GameControllerGetAttached(pad)) {
    SDL_GameControllerClose(pad);
    pad = nullptr;
  }
  // The first call looks at once; without a pad, the next look comes 60 calls later.
  if (pad || --untilLook > 0) return;
  untilLook = kLookAgain;
  // Tried at the first look only: if it fails, no pad is found for the rest of the run.
  static const bool ready = SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
  for (int i = 0; ready && !pad && i < SDL_NumJoysticks(); ++i) {
    if (SDL_IsGameController(i)) pad = SDL_GameControllerOpen(i);
  }
}

float Axis(SDL_GameControllerAxis axis) {
  float value = float(SDL_GameControllerGetAxis(pad, axis)) / 32767;
  // SDL's lowest value, -32768, lies just beyond -1, hence the clamp. Values outside the dead zone
  // aren't rescaled, so the stick leaps from 0 to about 0.2.
  return std::abs(value) < kAtRest ? 0 : Clamp(value, -1, 1);
}

}  // namespace

void Pad::ReadFrame() {
  SDL_GameControllerUpdate();
  FindPad();
  // SDL's y grows downwards.
  stick = pad ? Vec2{Axis(SDL_CONTROLLER_AXIS_LEFTX), -Axis(SDL_CONTROLLER_AXIS_LEFTY)} : Vec2{};
  for (int i = 0; i < kButtons; ++i) {
    // Saved before the next line overwrites it. A pad that is pulled out clears `held`, so its
    // pressed buttons report WentUp.
    before[i] = held[i];
    held[i] = pad && SDL_GameControllerGetButton(pad, kNames[i]);
  }
}

Vec2 Pad::Stick() {
  return stick;
}
bool Pad::IsHeld(Button button) {
  return held[button];
}
bool Pad::WentDown(Button button) {
  return held[button] && !before[button];
}
bool Pad::WentUp(Button button) {
  return !held[button] && before[button];
}

}  // namespace engine
