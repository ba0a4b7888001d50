/*
 * Each move is a plain function from its elapsed part, 0 to 1, to a pose, built from three curves:
 * a full wave, a single arch and a smooth step. None keeps any state, so a pose depends on the
 * part alone and may be asked for in any order. The table at the end ties the functions to names,
 * lengths and named moments.
 */
#include "engine/draw/moves.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kPi = 3.14159265f;

float Wave(float part) {
  return std::sin(part * 2 * kPi);
}
float Arch(float part) {  // 0, up to 1, and back
  return std::sin(Clamp(part, 0, 1) * kPi);
}
// 0 before `from`, 1 after `to`, smooth between.
float Rise(float part, float from, float to) {
  float t = Clamp((part - from) / (to - from), 0, 1);
  return t * t * (3 - 2 * t);
}
Vec2 Stretched(float by) {  // taller and thinner, or the other way
  return {1 - by / 2, 1 + by};
}

Pose Stand(float t) {
  return {{}, Stretched(0.025f * Wave(t))};
}
Pose Hop(float t) {
  float height = Arch(t);
  return {{0, 0.14f * height}, Stretched(0.12f * (height - 0.45f))};
}
// Two jumps: the clamp in Arch keeps the second at 0 until t = 0.5 and the first at 0 after it.
Pose Rejoice(float t) {
  float height = Arch(t * 2) + Arch(t * 2 - 1);
  return {{0, 0.22f * height}, Stretched(0.1f * (height - 0.4f)), 6 * Wave(t * 2)};
}
// Leans back, then lunges. At t = 0.3 `back` is 1 and `forth` 0, which gives x = -0.12 and angle
// -8; at 0.5 they have swapped, which gives x = 0.5 and angle 14. The table's "attack" moment is
// that furthest point, so the two must change together.
Pose Attack(float t) {
  float back = Rise(t, 0, 0.3f) - Rise(t, 0.3f, 0.45f);
  float forth = Rise(t, 0.3f, 0.5f) - Rise(t, 0.6f, 1);
  return {{0.5f * forth - 0.12f * back, 0.05f * forth}, Stretched(-0.1f * back), 14 * forth - 8 * back};
}
Pose Skill(float t) {
  float gather = Rise(t, 0, 0.35f) - Rise(t, 0.35f, 0.45f);
  float burst = Rise(t, 0.4f, 0.55f) - Rise(t, 0.7f, 1);
  float size = 1 + 0.2f * burst;
  return {{0, 0.25f * burst}, Stretched(-0.18f * gather) * size, 3 * gather * Wave(t * 8)};
}
Pose Dash(float t) {
  return {{0.05f * Wave(t), 0.04f * Arch(t)}, {1.06f, 0.95f}, 12};
}
// The shaking shrinks with `left`, so the figure is back in its place at t = 1.
Pose Hurt(float t) {
  float left = 1 - t;
  return {{(0.07f * Wave(t * 3) - 0.1f * Arch(t)) * left, 0}, Stretched(-0.08f * left), -10 * Arch(t)};
}
Pose Nod(float t) {
  return {{}, Stretched(0.03f * Wave(t * 2)), 9 * Arch(t * 2) + 9 * Arch(t * 2 - 1)};
}
Pose Dance(float t) {
  return {{0.08f * Wave(t), 0.05f * std::abs(Wave(t * 2))}, Stretched(0.05f * Wave(t * 2)), -10 * Wave(t)};
}
Pose Die(float t) {
  float fall = Rise(t, 0.1f, 0.6f);
  return {{-0.1f * fall, 0}, Stretched(-0.1f * fall), -80 * fall, 1 - Rise(t, 0.65f, 1)};
}
Pose Effect(float t) {  // appears, grows, fades
  float size = 0.4f + 0.7f * Rise(t, 0, 0.35f) + 0.15f * t;
  return {{0, 0.1f * t}, {size, size}, 0, std::min(1.f, t * 8) * (1 - Rise(t, 0.6f, 1))};
}

// Squaring `down` speeds up the drop. The ground is reached at 0.35, where the burst begins and
// the table has its "attack" moment.
Pose Fall(float t) {  // drops from the sky, bursts, fades
  float down = Rise(t, 0, 0.35f), burst = Rise(t, 0.35f, 0.5f);
  return {
      {0, 1.6f * (1 - down * down)}, {0.8f + 0.4f * burst, 0.8f + 0.4f * burst}, 0, 1 - Rise(t, 0.65f, 1)};
}
Pose Ascend(float t) {  // grows out of the ground, fades upwards
  float size = 0.5f + 0.6f * Rise(t, 0, 0.4f);
  return {{0, 0.35f * t - 0.2f}, {size, size}, 0, std::min(1.f, t * 6) * (1 - Rise(t, 0.6f, 1))};
}
Pose Sweep(float t) {  // a cut from above
  float way = Rise(t, 0, 0.5f);
  return {
      {0.25f * way - 0.15f, 0}, {1.1f, 1.1f}, 70 * way - 45, std::min(1.f, t * 8) * (1 - Rise(t, 0.6f, 1))};
}
Pose Aura(float t) {
  float beat = Wave(t);
  return {{}, {1 + 0.03f * beat, 1 + 0.06f * beat}, 0, 0.8f + 0.2f * beat};
}
Pose Still(float) {
  return {};
}

}  // namespace

const std::vector<Move>& Moves() {
  // Made at the first call and never deleted, so the reference stays valid even while other
  // statics are destroyed.
  static const auto* moves = new std::vector<Move>{
      {"stand", 2.0f, Stand, {}},
      {"move", 0.5f, Hop, {}},
      {"info", 1.0f, Rejoice, {}},
      {"attack", 0.7f, Attack, {{"attack", 0.5f}}},
      {"skill", 1.1f, Skill, {{"attack", 0.55f}}},
      {"dash", 0.4f, Dash, {}},
      {"hurt", 0.4f, Hurt, {}},
      {"nod", 0.8f, Nod, {}},
      {"dance", 1.2f, Dance, {}},
      {"die", 0.9f, Die, {}},
      {"effect", 0.6f, Effect, {{"attack", 0.4f}}},
      {"fall", 0.7f, Fall, {{"attack", 0.35f}}},
      {"rise", 0.8f, Ascend, {{"attack", 0.4f}}},
      {"sweep", 0.5f, Sweep, {{"attack", 0.5f}}},
      {"aura", 1.2f, Aura, {}},
      {"still", 1.0f, Still, {}},
  };
  return *moves;
}

}  // namespace engine
