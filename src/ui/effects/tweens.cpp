#include "ui/effects/tweens.h"

#include "engine/draw/groups.h"

namespace game {

REGISTER(BezierCreater, "BezierCreater")

Tween& FadeGroup(Tween& tween, const Ptr<CanvasGroup>& group, float alpha, Tween::Mode mode) {
  return tween.Value([group] { return group->alpha; }, [group](float value) { group->alpha = value; }, alpha,
                     mode);
}

TweenHandle alphaTo(CanvasGroup* self, float duration, float endValue) {
  Tween tween(self, duration);
  return FadeGroup(tween, self, endValue).Start();
}

Tween fadeShake(Node* self, float duration, const FadeShake& shake) {
  Ptr<Node> node = self;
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
  Matrix turn = Owner().WorldMatrix();
  return turn.ApplyVector(v) + srcPosition;
}

Vec2 BezierCreater::GetPointAtRate(float rate) {
  int count = points.Count();
  if (count == 0) return {};
  float length = 0;
  for (int i = 1; i < count; ++i) length += (points[i] - points[i - 1]).Length();
  float way = Clamp(rate, 0, 1) * length;
  for (int i = 1; i < count; ++i) {
    float segment = (points[i] - points[i - 1]).Length();
    if (way <= segment && segment > 0) return WorldPoint(Lerp(points[i - 1], points[i], way / segment));
    way -= segment;
  }
  return WorldPoint(points[count - 1]);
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
