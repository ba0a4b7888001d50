// A package on its way from the network into the cache.
#pragma once

#include <atomic>

namespace game {

struct UnpackJob {
  enum State { Running, Done, Failed };
  std::atomic<int> state = Running;
};

}  // namespace game
