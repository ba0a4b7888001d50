// For code that puts something else where a finger may rest.
#pragma once

namespace engine {

class Node;

class Press {
 public:
  static bool LiesOn(const Node& node);  // or on something below it
  // The press was for something now gone: its release is no click, and it drags nothing but lists.
  static void Forget(const Node& node);
};

}  // namespace engine
