// Effects and decorations that run by themselves once they are set up.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/particles.h"
#include "engine/tween/curve.h"

namespace engine {
class Text;
}

namespace game {

class ImageGroupUI;

// The base of the card game's and the board's scripted effects: one is playing while its node has such a
// component.
class IAnimationEffect : public Component {
  TYPE(IAnimationEffect, Component)
  String class_name = "";
};

// The pictures of an image group one after the other, on the fixed step.
class UIFrameAnime : public Component {
  TYPE(UIFrameAnime, Component)
  FIELD(imageGroup, Ptr<ImageGroupUI>);
  FIELD_SET(fps, 30, float);
  FIELD_SET(loop, true, bool);
  std::function<void()> callback_PlayEnd;  // on every step after the end
  void FixedStep() override;

 private:
  float time = 0;
};

// Fades what lies below towards two edges of the screen, given as places in the world.
class UIFadeLeft : public Component {
  TYPE(UIFadeLeft, Component)
  FIELD(left, float);
  FIELD(right, float);
  FIELD_SET(fadeRange, 100, float);
  void LateFrame() override;
  void Disabled() override;
};

// Counts numbers up on existing texts. A tap shows the end at once.
struct NumberEffectData {
  Ptr<Text> text;
  int startVal = 0, endVal = 0;
  String startString = "", endString = "";
};
class NumberEffect : public Component {
  TYPE(NumberEffect, Component)
  using Callback = std::function<void()>;
  static void Show(const NumberEffectData& data, Callback onComplete, float durationTime);
  static void Show(const std::vector<NumberEffectData>& list, Callback onComplete, float durationTime);
  void Init(const std::vector<NumberEffectData>& list, Callback onComplete, float durationTime);
  ACTION(Btn_EndEffect) { curTime = durationTime; }
  void OnClose();
  void Frame() override;

 private:
  float durationTime = 0, curTime = 0;
  std::vector<NumberEffectData> list;
  Callback onComplete;
};

// Ends a particle effect after a time, once the last particles are gone.
class ParticleSystemDestroyer : public Component {
  TYPE(ParticleSystemDestroyer, Component)
  FIELD(delayTime, float);                    // hidden before it plays
  FIELD_SET(duration, 3.4028235e38f, float);  // never, unless set
  FIELD(destroyImmediate, bool);
  void Started() override;

 private:
  static Routine Run(Ptr<ParticleSystemDestroyer> self, float delay, float duration);
  void Stop();
  std::vector<Ptr<Particles>> systems;
  float m_MaxLifetime = 0;
  bool isDestroy = false;
};

// Colours the graphic of its node, and what lies below it.
class ColorModifier : public Tint {
  TYPE(ColorModifier, Tint)
  Colour Color() const { return tint; }
  void SetColor(Colour colour) { tint = colour; }
};

// Goes from one colour to another, once or back and forth.
class Breathing : public Component {
  TYPE(Breathing, Component)
  FIELD(delayTime, float);
  FIELD_SET(duration, 1, float);
  FIELD(pingpong, bool);
  FIELD(color1, Colour);
  FIELD(color2, Colour);
  FIELD(endAnim, bool);  // hides the parent after one breath
  FIELD(max, bool);      // stays at the second colour
  void Started() override;
  void Frame() override;

 private:
  float _dt = 0, ft = 1, rate = 0;
  std::vector<Ptr<Graphic>> rds;
};

// An image's alpha along a curve, forwards in a second and backwards in the next.
class ImageBreath : public Component {
  TYPE(ImageBreath, Component)
  FIELD(image, Ptr<Image>);
  FIELD(curve, Curve);
  void Started() override;
  void Frame() override;

 private:
  float time = 0;
  bool back = true;
};

// Every copy moves at a pace of its own.
class FloatingAnimator : public Component {
  TYPE(FloatingAnimator, Component)
  void Started() override;
};

class AutoRotation : public Component {
  TYPE(AutoRotation, Component)
  FIELD_SET(speed, 100, float);  // degrees a second
  void Frame() override;
};

// Once from one size to another.
class AutoScale : public Component {
  TYPE(AutoScale, Component)
  FIELD(curve, Curve);
  FIELD_SET(scaleFrom, (Vec2{1, 1}), Vec2);
  FIELD_SET(scaleTo, (Vec2{1, 1}), Vec2);
  FIELD(delayTime, float);
  FIELD(duration, float);
  void Frame() override;

 private:
  float _dt = 0;
};

// Fades what lies below in or out, once.
class FadeInOut : public Component {
  TYPE(FadeInOut, Component)
  enum class fadeaction { 淡入, 淡出 };
  FIELD(delayTime, float);
  FIELD_SET(duration, 1, float);
  FIELD(autoDestroy, bool);
  FIELD_SET(fadeAction, fadeaction::淡出, fadeaction);
  void Started() override;
};

}  // namespace game
