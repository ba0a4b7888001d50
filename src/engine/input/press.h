// For whoever shows something else where a finger may rest.
#pragma once

namespace engine {

class Node;

class Press {
 public:
  static bool LiesOn(const Node& node);  // or on something below it
  // It was meant for what has gone: its release is no click, and carries nothing away. A list can still be
  // dragged by it.
  static void Forget(const Node& node);
};

}  // namespace engine
