// What plays when a pet has grown.
#pragma once

#include "engine/tree/node.h"

namespace game {
using namespace engine;

// A copy of the seed at the middle of `place`; its first child stays, earlier effects go.
void PlayGrowth(const Ptr<Node>& seed, const Ptr<Node>& place);
void ClearGrowth(const Ptr<Node>& place);

}  // namespace game
