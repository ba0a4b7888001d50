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
  void Move(Node& pet, Figure* figure);  // one step

 private:
  static Vec2 GetRandomPos(const Node& pet);
  Vec2 startPos, tagetPos;
  int frameCount = 0, frame = 1;  // of the way from one to the other
};

}  // namespace game
