// Whether a battle report can be played: checked once, whole, before anything of it is.
#pragma once

#include "core/bon/bon.h"

namespace game {

// What is missing or wrong, as its place in the report; none for a sound one.
String FaultOf(const BonDocument& report);

}  // namespace game
