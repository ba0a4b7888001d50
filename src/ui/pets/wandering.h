// How a pet wanders about the rectangle of its parent node: one unit a fixed step, from one place to the
// next.
#pragma once

#include "core/game.h"
#include "engine/geometry.h"

namespace engine {
class Figure;
class Node;
}  // namespace engine

namespace game {

class Wandering {
 public:
  void Begin(const Node& pet);
  void Step(Node& pet, Figure* figure);

 private:
  Vec2 from, to;
  int steps = 0, done = 1;
};

}  // namespace game
