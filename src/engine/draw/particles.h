// A small fountain of pictures.
#pragma once

#include <vector>

#include "engine/draw/graphic.h"
#include "engine/draw/sprite.h"

namespace engine {

class Particles : public Graphic {
  TYPE(Particles, Graphic)
  FIELD(picture, Ref<Sprite>);
  FIELD_SET(playOnEnable, true, bool);
  FIELD_SET(loop, true, bool);
  FIELD_SET(duration, 1, float);            // of emitting, when it does not loop
  FIELD_SET(rate, 10, float);               // a second
  FIELD(burst, int);                        // at once, at the start
  FIELD_SET(lifetime, (Vec2{1, 1}), Vec2);  // seconds, from and to
  FIELD_SET(speed, (Vec2{60, 60}), Vec2);
  FIELD_SET(direction, 90, float);                             // degrees
  FIELD_SET(spread, 30, float);                                // to both sides
  FIELD(gravity, float);                                       // downwards, units a second squared
  FIELD(spin, float);                                          // degrees a second, either way
  FIELD_SET(size, (Vec2{24, 24}), Vec2);                       // from and to, over its life
  FIELD_SET(endColour, Colour::FromRgba(0xffffff00), Colour);  // from `colour` to this one

  void Play();
  void Stop();  // those in the air live out their lives
  bool IsPlaying() const { return emitting_ || !alive_.empty(); }
  float LongestLifetime() const { return lifetime.y; }

  void Enabled() override;
  void Frame() override;
  void Draw(Painter& painter) override;
  Rect PaintedRect() override;

 private:
  struct Particle {
    Vec2 at, velocity;
    float age, life, angle, spin;
  };
  void Emit(int count);
  std::vector<Particle> alive_;
  float time_ = 0, debt_ = 0;
  bool emitting_ = false;
};

}  // namespace engine
