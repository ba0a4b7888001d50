/*
 * Builds tweens that fade, resize, shake or lead a node along a path. alphaTo starts its tween
 * itself, while the others hand theirs back for the caller to start. A path consists of PointPart
 * pieces, which BezierCreater measures and places in the world; positionOnPath asks it for a point
 * on each step.
 */
#include "ui/effects/tweens.h"

#include "engine/draw/groups.h"

namespace game {

REGISTER(PointPart, "PointPart")
REGISTER(BezierCreater, "BezierCreater")

Tween& FadeGroup(Tween& tween, const Ptr<CanvasGroup>& group, float alpha, Tween::Mode mode) {
  return tween.Value([group] { return group->alpha; }, [group](float value) { group->alpha = value; }, alpha,
                     mode);
}

TweenHandle alphaTo(CanvasGroup* self, float duration, float endValue) {
  Tween tween(self, duration);
  return FadeGroup(tween, self, endValue).Start();
}

Tween scaleThrough(Node* self, float duration, std::vector<Vec2> sizes) {
  sizes.insert(sizes.begin(), self->Scale());
  Curve across, up;
  for (size_t i = 0; i < sizes.size(); ++i) {
    // The times are evenly spread: the present size and two given ones stand at 0, 0.5 and 1. At
    // least one size must be given, or the divisor is 0.
    float time = float(i) / float(sizes.size() - 1);
    across.keys.push_back({time, sizes[i].x});
    up.keys.push_back({time, sizes[i].y});
  }
  Tween tween(self, duration);
  tween.Step([node = Ptr<Node>(self), across, up](float way) {
    if (node) node->SetScale({across.At(way), up.At(way)});
  });
  return tween;
}

Tween fadeShake(Node* self, float duration, const FadeShake& shake) {
  Ptr<Node> node = self;
  // The resting place is read now, not when the tween starts, so the node should be at rest when
  // this is called.
  Vec2 at = shake.useLocal ? self->LocalPosition() : self->WorldPosition();
  Vec2 scale = self->Scale();
  float angle = self->Angle();
  Tween tween(self, duration);
  tween.Step([=, magnitude = shake.magnitude, steps = 0](float way) mutable {
    if (shake.frameMod > 1 && ++steps % shake.frameMod != 0) return;
    auto offset = [&] {  // the sides take turns
      Vec2 now = magnitude * (1 - way);
      magnitude = -magnitude;
      return now;
    };
    if (shake.type & kShakePosition) {
      if (shake.useLocal)
        node->SetLocalPosition(at + offset());
      else
        node->SetWorldPosition(at + offset());
    }
    if (shake.type & kShakeAngle) node->SetAngle(angle + offset().x);
    if (shake.type & kShakeScale) node->SetScale(scale + offset());
  });
  return tween;
}

void BezierCreater::Started() {
  srcPosition = Owner().WorldPosition();
}

Vec2 BezierCreater::WorldPoint(Vec2 v) const {
  // The second direction is the first turned by 90 degrees and just as long, so a node scaled 2 by
  // 3 stretches both by 2.
  Vec2 along = Owner().WorldMatrix().ApplyVector({1, 0}), across{-along.y, along.x};
  return srcPosition + along * v.x + across * v.y;
}

float PointPart::Length() const {
  float length = 0;
  for (int i = 1; i < points.Count(); ++i) length += (points[i] - points[i - 1]).Length();
  return length;
}

Vec2 BezierCreater::GetPointAtRate(float rate) const {
  float length = 0;
  for (const auto& part : Points) length += part->Length();
  float way = Clamp(rate, 0, 1) * length;
  Vec2 last;
  for (const auto& part : Points) {
    const List<Vec2>& points = part->points;
    for (int i = 1; i < points.Count(); ++i) {
      float segment = (points[i] - points[i - 1]).Length();
      // With parts 100 and 50 long, rate 0.8 gives 120: the first part takes 100, and the
      // remaining 20 lie 0.4 along the second. Gaps between parts count for nothing. Doubled
      // points are passed over, as they would divide by 0. Rate 1 runs through to the last point,
      // free of rounding.
      if (rate < 1 && way <= segment && segment > 0)
        return WorldPoint(Lerp(points[i - 1], points[i], way / segment));
      way -= segment;
    }
    if (points.Count() > 0) last = points[points.Count() - 1];
  }
  return WorldPoint(last);
}

Tween positionOnPath(Node* self, float duration, BezierCreater* path) {
  Ptr<Node> node = self;
  Ptr<BezierCreater> way = path;
  Tween tween(self, duration);
  tween.Step([node, way](float t) {
    if (way) node->SetWorldPosition(way->GetPointAtRate(t));
  });
  return tween;
}

}  // namespace game
