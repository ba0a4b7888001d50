// Balls that fall, roll and push each other inside a round glass.
//
// The glass is the rectangle of the heap's node; its balls are the children that carry a Ball, as wide as
// their nodes.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/node.h"

namespace game {

class Ball : public Component {
  TYPE(Ball, Component)
  FIELD_SET(mass, 1, float);
  FIELD(isStatic, bool);  // stays where it is
  Vec2 velocity;
  bool isInZone = false;
  void Push(Vec2 force);  // for one fixed step
  float Radius() const { return Owner().Size().x / 2; }
};

// Hears which balls come into the rectangle of its node, and which leave it.
class HandlesBalls {
 public:
  virtual void OnBallEnter(Ball* ball) = 0;
  virtual void OnBallExit(Ball* ball) = 0;
};

class BallHeap : public Component {
  TYPE(BallHeap, Component)
  FIELD_SET(gravity, 900, float);
  FIELD_SET(bounce, 0.35f, float);  // the part of the speed that is left after a collision
  FIELD(zone, Ptr<Node>);
  std::vector<Ball*> Balls() const;
  void FixedStep() override;

 private:
  void KeepInside(Ball& ball) const;
  void Part(Ball& a, Ball& b) const;
  void Tell(Ball& ball) const;
};

}  // namespace game
