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
  int frameMod = 0;       // above 1: only every n-th step
  bool useLocal = false;  // else in the world
};
Tween fadeShake(Node* self, float duration, const FadeShake& shake);

// From its present size through all the others, each in its turn.
Tween scaleThrough(Node* self, float duration, std::vector<Vec2> sizes);

// A part of a path: straight segments between its points.
class PointPart : public Component {
  TYPE(PointPart, Component)
  FIELD(points, List<Vec2>);  // in the path's own space
  float Length() const;
};

// A path, which leaps from each part's end to the next one's beginning. In templates:
//
//   路: BezierCreater
//     Points:
//       一: PointPart points=0,0|80,20
//       二: PointPart points=200,0|240,60
class BezierCreater : public Component {
  TYPE(BezierCreater, Component)
  FIELD(Points, List<Ptr<PointPart>>);
  Vec2 GetPointAtRate(float rate) const;  // 0 to 1 of its length, in the world
  Vec2 WorldPoint(Vec2 v) const;          // as long and high as the path's node is wide
  Vec2 SrcPosition() const { return srcPosition; }
  void SetSrcPosition(Vec2 position) { srcPosition = position; }
  void Started() override;

 private:
  Vec2 srcPosition;  // stays where the component started
};
Tween positionOnPath(Node* self, float duration, BezierCreater* path);

}  // namespace game
