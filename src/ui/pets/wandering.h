// How a pet wanders about an area of its parent node: one unit a fixed step, from one place to the next.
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
  void Begin(const Node& pet);  // about all of the parent's rectangle
  void Begin(const Node& pet, Rect area);
  void Move(Node& pet, Figure* figure);  // one step

 private:
  Vec2 GetRandomPos(const Node& pet) const;
  Rect area;  // without a size: the parent's rectangle, as it is then
  Vec2 startPos, tagetPos;
  int frameCount = 0, frame = 1;  // of the way from one to the other
};

}  // namespace game
