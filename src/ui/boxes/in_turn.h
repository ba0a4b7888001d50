#pragma once

#include <functional>
#include <vector>

#include "engine/tree/routine.h"

namespace game {

// Shows one message after the other, a second apart. What hasn't been shown at a log-out isn't shown any
// more: the next player knows nothing of it.
engine::Routine ShowInTurn(std::vector<std::function<void()>> messages);

}  // namespace game
