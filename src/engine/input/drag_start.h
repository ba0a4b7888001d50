// For whoever follows a pointer from frame to frame.
#pragma once

#include "engine/geometry.h"

namespace engine {

// A tapping finger moves no farther than this. Lists give it more room (pointer.cpp).
constexpr float kTremble = 5;
// But a shaky one does, and where there is nothing to move, all that it does is a tap.
constexpr float kShaking = 30;

// The place on the pointer's way at which a press became a drag, as far from it as `threshold`. A flick may
// be far beyond when it is first seen.
Vec2 DragStart(Vec2 press, Vec2 now, float threshold);

}  // namespace engine
