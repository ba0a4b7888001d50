/*
 * A first-in, first-out queue that takes no lock, so its callers must all run on one thread.
 */
#include "engine/input/raw.h"

#include <deque>

namespace engine {

static std::deque<RawEvent> events;

void RawInput::Push(RawEvent event) {
  events.push_back(std::move(event));
}

bool RawInput::Next(RawEvent& event) {
  if (events.empty()) return false;
  event = std::move(events.front());
  events.pop_front();
  return true;
}

void RawInput::Clear() {
  events.clear();
}

}  // namespace engine
