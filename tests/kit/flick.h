// A finger that is quicker than the screen.
#pragma once

#include "engine/input/raw.h"
#include "engine/tree/stage.h"

namespace kit {

// The whole movement takes only this many frames. The first point is the press, both are in the world.
inline void Flick(engine::Vec2 from, engine::Vec2 to, int frames, int finger = 0) {
  constexpr int kSteps = 6, kUntilHeard = 3;
  constexpr float kFrame = 1 / 30.f;
  auto push = [&](engine::RawEvent::Kind kind, float part) {
    engine::Vec2 at = engine::Lerp(from, to, part) + engine::Stage::ScreenSize() / 2;
    engine::RawInput::Push({.kind = kind, .pointer = finger, .at = at});
  };
  push(engine::RawEvent::Down, 0);
  for (int step = 1; step <= kSteps; ++step) {
    push(engine::RawEvent::Move, float(step) / kSteps);
    if (step < kSteps && step % (kSteps / frames) == 0) engine::Stage::RunFrame(kFrame);
  }
  push(engine::RawEvent::Up, 1);
  for (int i = 0; i < kUntilHeard; ++i) engine::Stage::RunFrame(kFrame);
}

}  // namespace kit
