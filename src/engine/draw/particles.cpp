/*
 * Emits, ages and draws short-lived particles in the node's own coordinates. Each frame moves the
 * living, removes the expired and then emits new ones, so newcomers are first drawn at age 0 and
 * can use the room just freed. Starting again keeps those still in the air; enabling clears them.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "engine/draw/painter.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(Particles, "Particles")

namespace {
constexpr size_t kMost = 500;

// The seed is fixed, so each run draws the same sequence. Both ends can occur: 0 gives `low`, 9999
// gives `high`.
float Between(float low, float high) {
  static std::minstd_rand random(7);
  return low + (high - low) * float(random() % 10000) / 9999;
}
}  // namespace

void Particles::Enabled() {
  alive_.clear();
  emitting_ = false;
  if (playOnEnable) Play();
}

void Particles::Play() {
  time_ = debt_ = 0;
  emitting_ = true;
  Emit(burst);
}

void Particles::Stop() {
  emitting_ = false;
}

void Particles::Emit(int count) {
  for (; count > 0 && alive_.size() < kMost; --count) {
    Rect box = Owner().LocalRect();
    float angle = (direction + Between(-spread, spread)) * 3.14159265f / 180;
    Vec2 way{std::cos(angle), std::sin(angle)};
    alive_.push_back({{Between(box.x, box.Right()), Between(box.y, box.Top())},
                      way * Between(speed.x, speed.y),
                      0,
                      std::max(0.01f, Between(lifetime.x, lifetime.y)),
                      0,
                      Between(-spin, spin)});
  }
}

void Particles::Frame() {
  float seconds = Clock::Delta();
  for (Particle& p : alive_) {
    p.age += seconds;
    p.velocity.y -= gravity * seconds;
    p.at += p.velocity * seconds;
    p.angle += p.spin * seconds;
  }
  std::erase_if(alive_, [](const Particle& p) { return p.age >= p.life; });
  if (!emitting_) return;
  time_ += seconds;
  debt_ += rate * seconds;
  // Whole particles are emitted and the fraction is carried over: at 10 a second and 60 frames a
  // second, about one every sixth frame.
  int count = int(debt_);
  debt_ -= float(count);
  Emit(count);
  if (!loop && time_ >= duration) emitting_ = false;
}

void Particles::Draw(Painter& painter) {
  for (const Particle& p : alive_) {
    float part = p.age / p.life;
    float width = Lerp(size.x, size.y, part);
    Colour now = Lerp(colour, endColour, part);
    Rect place{-width / 2, -width / 2, width, width};
    if (picture && picture->size.x > 0) {
      place.h *= picture->size.y / picture->size.x;
      place.y = -place.h / 2;
    }
    // Offsets don't add up, as each call starts from the node again.
    painter.MoveTo(p.at, p.angle);
    if (picture)
      painter.Draw(*picture, place, now);
    else
      painter.Fill(place, now);
  }
}

Rect Particles::PaintedRect() {
  Rect box = Owner().LocalRect();
  Vec2 low{box.x, box.y}, high{box.Right(), box.Top()};
  for (const Particle& p : alive_) {
    low = {std::min(low.x, p.at.x), std::min(low.y, p.at.y)};
    high = {std::max(high.x, p.at.x), std::max(high.y, p.at.y)};
  }
  float margin = std::max(size.x, size.y);
  return {low.x - margin, low.y - margin, high.x - low.x + 2 * margin, high.y - low.y + 2 * margin};
}

}  // namespace engine
