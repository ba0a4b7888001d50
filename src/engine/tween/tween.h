// Moving, scaling, fading over time.
//
//   Tween(node, 0.2f).Position({0, 100}, Tween::From).Scale({1.2f, 1.2f}).Easing(Ease::CubicOut)
//       .Then([this] { ... }).Start();
//
// Linear unless an easing is named. A tween ends with its target, without completion, and not with whoever
// started it; none replaces another. Start values are read when it starts to move.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/geometry.h"
#include "engine/object/string.h"
#include "engine/tween/curve.h"

namespace engine {

class Object;
class Node;
class Component;

struct TweenHandle {
  uint64_t id = 0;
  explicit operator bool() const { return id != 0; }
};

class Tween {
 public:
  enum Mode : uint8_t { To, From, By };  // By: relative to the value at the start

  Tween(Node* target, float seconds);
  Tween(Component* target, float seconds);
  Tween(Tween&&) noexcept;
  ~Tween();

  // What moves; any number of them. Without one it is a pause.
  Tween& Position(Vec2 value, Mode mode = To);  // from the anchors
  Tween& WorldPosition(Vec2 value, Mode mode = To);
  Tween& Scale(Vec2 value, Mode mode = To);
  Tween& Scale(float value, Mode mode = To) { return Scale({value, value}, mode); }
  Tween& Angle(float degrees, Mode mode = To);
  Tween& Size(Vec2 value, Mode mode = To);
  Tween& Value(std::function<float()> get, std::function<void(float)> set, float value, Mode mode = To);
  // Called with the eased part of the way, from 0 to 1.
  Tween& Step(std::function<void(float)> step);
  // Along points, the start included; four make a cubic Bézier curve.
  Tween& Path(std::vector<Vec2> points);
  // Shakes around where it stands, less and less.
  Tween& Shake(Vec2 strength, int shakes = 10);

  Tween& Easing(Ease ease);
  Tween& Easing(const Curve& curve);
  Tween& Delay(float seconds);
  Tween& Loop(int times = -1);      // from the start again; -1 for ever
  Tween& PingPong(int times = -1);  // there and back
  Tween& Tag(const String& tag);
  Tween& RealTime();                        // not scaled
  Tween& Then(std::function<void()> done);  // once, at the end
  // Starts when this one ends; `next` is moved from.
  Tween& Then(Tween& next);
  Tween& Then(Tween&& next) { return Then(next); }

  TweenHandle Start();

  // All of these stop without completion.
  static void Stop(TweenHandle handle);
  static void StopTag(const String& tag);
  static void StopAllOf(const Object* target);
  static bool IsRunning(TweenHandle handle);
  static bool IsTagRunning(const String& tag);
  static bool IsTargetMoving(const Object* target);
  static int RunningCount();

  static void RunFrame();  // by the stage

 private:
  struct State;
  struct Track;
  struct All;
  Tween& Add(Track track);
  Tween& NodeTrack(Vec2 (Node::*get)() const, void (Node::*set)(Vec2), Vec2 value, Mode mode);
  Node* Target() const;
  std::unique_ptr<State> state_;
};

}  // namespace engine
