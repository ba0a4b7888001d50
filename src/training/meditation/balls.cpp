/*
 * Simulates balls in a round glass with a fixed step that is cut into parts. In each part the
 * balls fall and move, then overlapping pairs are separated, and last the balls are brought back
 * inside, so the wall has the final word. After all parts the zone's listener hears who crossed
 * its edge.
 */
#include "training/meditation/balls.h"

#include <algorithm>

namespace game {

REGISTER(Ball, "Ball")
REGISTER(BallHeap, "BallHeap")

constexpr float kStep = 0.02f;
constexpr int kParts = 4;  // of a step, so that fast balls don't pass through each other

void Ball::Push(Vec2 force) {
  // A force of 1000 on a mass of 2 adds 1000 * 0.02 / 2 = 10 to the speed.
  velocity += force * (kStep / mass);
}

std::vector<Ball*> BallHeap::Balls() const {
  std::vector<Ball*> balls;
  for (Node* child : Owner().Children()) {
    if (auto* ball = child->Get<Ball>(); ball && child->IsActiveSelf()) balls.push_back(ball);
  }
  return balls;
}

void BallHeap::FixedStep() {
  std::vector<Ball*> balls = Balls();
  // Also true for a heap without balls. A resting heap reports no zone changes either.
  if (std::ranges::all_of(balls, &Ball::isStatic)) return;
  for (int part = 0; part < kParts; ++part) {
    for (Ball* ball : balls) {
      if (ball->isStatic) continue;
      ball->velocity.y -= gravity * kStep / kParts;
      ball->Owner().SetPosition(ball->Owner().Position() + ball->velocity * (kStep / kParts));
    }
    for (size_t i = 0; i < balls.size(); ++i) {
      for (size_t k = i + 1; k < balls.size(); ++k) Part(*balls[i], *balls[k]);
    }
    for (Ball* ball : balls) KeepInside(*ball);
  }
  for (Ball* ball : balls) Tell(*ball);
}

// Two balls that overlap are pushed apart, the lighter one further, and lose some speed.
void BallHeap::Part(Ball& a, Ball& b) const {
  Vec2 way = b.Owner().Position() - a.Owner().Position();
  float apart = way.Length(), overlap = a.Radius() + b.Radius() - apart;
  if (overlap <= 0 || (a.isStatic && b.isStatic)) return;
  // Balls on the same point have no direction between them, so b is sent straight up instead of
  // dividing by zero.
  way = apart > 0 ? way / apart : Vec2{0, 1};
  float lightA = a.isStatic ? 0 : 1 / a.mass, lightB = b.isStatic ? 0 : 1 / b.mass, sum = lightA + lightB;
  // With masses 1 and 3 and an overlap of 4, a moves 3 and b moves 1. A static ball has a share of
  // 0.
  a.Owner().SetPosition(a.Owner().Position() - way * (overlap * lightA / sum));
  b.Owner().SetPosition(b.Owner().Position() + way * (overlap * lightB / sum));
  float closing = Dot(a.velocity - b.velocity, way);
  if (closing <= 0) return;
  Vec2 blow = way * ((1 + bounce) * closing / sum);
  a.velocity -= blow * lightA;
  b.velocity += blow * lightB;
}

void BallHeap::KeepInside(Ball& ball) const {
  Vec2 at = ball.Owner().Position();
  float out = at.Length(), room = Owner().Size().x / 2 - ball.Radius();
  if (ball.isStatic || out <= room) return;
  Vec2 way = at / out;
  ball.Owner().SetPosition(way * room);
  if (float speed = Dot(ball.velocity, way); speed > 0) ball.velocity -= way * ((1 + bounce) * speed);
  ball.velocity *= 0.995f;  // rolling is not free
}

void BallHeap::Tell(Ball& ball) const {
  if (!zone) return;
  bool isInside = zone->ContainsWorld(ball.Owner().WorldPosition());
  // Compared with the last state told, so the listener hears of changes only.
  if (isInside == ball.isInZone) return;
  ball.isInZone = isInside;
  auto* listener = zone->Get<HandlesBalls>();
  if (listener) isInside ? listener->OnBallEnter(&ball) : listener->OnBallExit(&ball);
}

}  // namespace game
