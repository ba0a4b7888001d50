// What a template must have at a place below a node. One that lacks it ends the callback with an error line,
// like the use of any handle that is none.
//
//   Part<Text>(*button, "Label").SetText(name);
#pragma once

#include "engine/tree/node.h"

namespace game {
using namespace engine;

inline Node& Part(const Node& node, std::string_view name) {  // however deep
  Ptr<Node> found = node.FindDeep(name);
  return *found;
}
template <class T>
T& Part(const Node& node, std::string_view name) {
  Ptr<T> found = Part(node, name).template Get<T>();
  return *found;
}
template <class T>
T& Part(const Node& node, Node::Which which = Node::Which::Active) {  // the first one below it
  Ptr<T> found = node.GetBelow<T>(which);
  return *found;
}

}  // namespace game
