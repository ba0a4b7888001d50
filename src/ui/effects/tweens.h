// Movements that several screens share, beyond what Tween itself offers.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tween/tween.h"

namespace engine {
class CanvasGroup;
}

namespace game {

// Adds the fade of a canvas group to a tween.
Tween& FadeGroup(Tween& tween, const Ptr<CanvasGroup>& group, float alpha, Tween::Mode mode = Tween::To);

// A group's alpha on its own.
TweenHandle alphaTo(CanvasGroup* self, float duration, float endValue);

// A shake to alternating sides that dies away.
enum ShakeType { kShakePosition = 1, kShakeScale = 2, kShakeAngle = 4 };
struct FadeShake {
  Vec2 magnitude;
  int type = kShakePosition;
  int frameMod = 0;       // above 1: only every so many steps
  bool useLocal = false;  // else in the world
};
Tween fadeShake(Node* self, float duration, const FadeShake& shake);

// A path, as parts of straight segments between points. Its lengths are made from the points.
class BezierCreater : public Component {
  TYPE(BezierCreater, Component)
  FIELD(points, List<Vec2>);        // in the component's own space
  Vec2 GetPointAtRate(float rate);  // 0 to 1 of its length, in the world
  Vec2 WorldPoint(Vec2 v) const;
  Vec2 SrcPosition() const { return srcPosition; }
  void SetSrcPosition(Vec2 position) { srcPosition = position; }
  void Started() override;

 private:
  Vec2 srcPosition;  // stays where the component started
};
Tween positionOnPath(Node* self, float duration, BezierCreater* path);

}  // namespace game
