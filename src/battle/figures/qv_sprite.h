// A figure of the battle: a pet, or an effect. It lives on a node of its own around the one that moves, so
// that what hangs on it, such as its name, is not moved, tinted or stretched with it.
//
//   QVSprite* pet = QVSprite::Create(*seed);
//   pet->SetCurAnimate("attack", false);
//   if (pet->loopCount > 0) ...            // it has been played once
//
// Without a figure every animation is over at once.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/draw/figure.h"
#include "engine/template/template.h"
#include "engine/tween/tween.h"

namespace game {

// A place on the battle ground; nearer things have a smaller z.
struct Spot {
  Vec2 at;
  float z = 0;
  friend Spot operator+(Spot a, Spot b) { return {a.at + b.at, a.z + b.z}; }
};
Spot SpotOf(const Node& node);
void MoveTo(Node& node, Spot spot);
Tween MoveOver(Node& node, Spot spot, float seconds);  // not started

class QVSprite : public Component {
  TYPE(QVSprite, Component)
  FIELD(sa, Ptr<Figure>);
  FIELD(refObjs, List<Ref<Template>>);  // what appears with the animation of the same number
  FIELD(initAnim, String);              // none is the first one
  FIELD(initLoop, bool);
  FIELD(isAir, bool);  // it flies
  // Its own list, "name" or "name:move" each, and a picture for each; without one, the figure's moves.
  FIELD(animations, List<String>);
  FIELD(pictures, List<Ref<Sprite>>);

  int loopCount = 0;           // of the animation that plays
  std::vector<String> events;  // its moments, since the last loop or since somebody emptied this
  Event<> AnimeDone;           // each time a loop ends
  Event<const String&> AnimeEvent;

  static QVSprite* Create(Template& seed);  // loose
  void Destroty();

  void SetCurAnimate(const String& name, bool loop);
  void SetCurAnimate(int id, bool loop);
  int AnimationCount() const;
  String AnimationName(int id) const;
  bool HasAnimation(const String& name) const { return AnimationIndex(name) >= 0; }
  // Straight to the figure's own events.
  void AddEvent(const Handler<const String&>& handler);
  void RemoveEvent(const Handler<const String&>& handler);
  void AddAnimeDoneEvent(const Handler<>& handler);
  void RemoveAnimeDoneEvent(const Handler<>& handler);

  // In the world.
  float x() const { return Owner().WorldPosition().x; }
  float y() const { return Owner().WorldPosition().y; }
  float z() const { return SpotOf(Owner()).z; }
  void SetX(float x) { SetPos({x, y()}); }
  void SetY(float y) { SetPos({x(), y}); }
  Vec2 position() const { return Owner().WorldPosition(); }
  void SetPos(Vec2 position) { Owner().SetWorldPosition(position); }
  void Move(Vec2 offset) { SetPos(position() + offset); }
  Rect areaInWorld() const;  // of the figure at rest

  // Its node's scale and mirroring; setting one keeps the other.
  float scale() const { return Owner().Scale().y; }
  void SetScale(float scale);
  float scaleX() const;
  void SetScaleX(float scale);
  float scaleY() const { return Owner().Scale().y; }
  void SetScaleY(float scale);
  bool flipX() const { return _flipX; }
  void SetFlipX(bool flip);
  TweenHandle ScaleTo(float seconds, float scale);

  Colour color() const;
  void SetColor(Colour colour);  // of the figure alone
  Colour colorAll() const { return color(); }
  void SetColorAll(Colour colour);  // and of what hangs on it
  bool visibled() const { return Owner().IsActiveSelf(); }
  void SetVisibled(bool visible) { Owner().SetActive(visible); }
  int order() const { return sa ? sa->Owner().Order() : 0; }
  void SetOrder(int order);

  void Started() override;
  void Destroyed() override;

 private:
  int AnimationIndex(const String& name) const;
  void ApplyAnimate(const String& name, bool loop);
  void SpawnAttached(int id);
  void OnLoop();
  void OnMoment(const String& name);
  bool started = false;
  bool _flipX = false;
};

// Keeps its node from being mirrored by the ones above.
class NeverFlip : public Component {
  TYPE(NeverFlip, Component)
  void LateFrame() override;
};

// Removes a figure once it has played.
class AutoDestroyEffect : public Component {
  TYPE(AutoDestroyEffect, Component)
  Ptr<QVSprite> sprite;
  void Started() override;
  void Frame() override;
};

}  // namespace game
