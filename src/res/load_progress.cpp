#include "res/load_progress.h"

#include <utility>

namespace game {

void LoadProgress::SetProgress(float value) {
  value = Clamp(value, 0, 1);
  if (value == progress_) return;
  progress_ = value;
  if (onProgress) onProgress(*this);
}

void LoadProgress::SetDone(const String& error) {
  error_ = error;
  if (!IsError()) SetProgress(1);
  isDone_ = true;
  // The callbacks may hold this operation: they are released at its end.
  Callback complete = std::exchange(onComplete, {});
  onProgress = {};
  if (complete) complete(*this);
}

}  // namespace game
