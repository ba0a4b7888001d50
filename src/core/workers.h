// Work for the other cores: unpacking, decoding, whatever would hold up a frame.
//
// Tasks run in any order and may not touch what belongs to the main thread; they hand their result back
// through an atomic flag or Updater::actions. When the program ends, those that have begun are finished.
#pragma once

#include <functional>

#include "core/game.h"

namespace game {

void RunInWorker(std::function<void()> task);
int WorkerCount();

}  // namespace game
