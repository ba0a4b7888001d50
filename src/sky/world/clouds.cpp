/*
 * Keeps three clouds drifting to the left and fades them in and out as a group. Init starts the
 * fade and scatters the first clouds; when a cloud's tween ends, it is destroyed and CreatSprite
 * makes its successor, so the number stays the same. ShowView and HideView share the fade handle,
 * and each stops a running fade before it starts its own.
 */
#include "sky/world/clouds.h"

#include "core/random.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/tree/node.h"
#include "net/request.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(Effect_Clound, "Effect_Clound")

constexpr float kFade = 0.2f;

void Effect_Clound::Init() {
  constexpr int kClouds = 3;
  canvasGroup->alpha = 0;
  ShowView(true);
  for (int i = 0; i < kClouds; ++i) CreatSprite(true);
}

void Effect_Clound::ShowView(bool hasAnim) {
  // A hide still under way must be stopped, as its end would switch the node off again.
  Tween::Stop(fade);
  Owner().SetActive(true);
  if (canvasGroup->alpha == 1) return;
  if (hasAnim)
    fade = alphaTo(canvasGroup.Get(), kFade, 1);
  else
    canvasGroup->alpha = 1;
}

void Effect_Clound::HideView(bool hasAnim) {
  Tween::Stop(fade);
  if (canvasGroup->alpha == 0) return;
  if (!hasAnim) {
    canvasGroup->alpha = 0;
    return Owner().SetActive(false);
  }
  Tween out(canvasGroup.Get(), kFade);
  FadeGroup(out, canvasGroup, 0);
  // The node stays active until the fade is over, or the clouds would vanish at once.
  fade = out.Then([self = Ptr<Effect_Clound>(this)] { self->Owner().SetActive(false); }).Start();
}

Node* Effect_Clound::CreatSprite(bool isRandomX) {
  constexpr float kThinnest = 128 / 255.f, kThickest = 199 / 255.f;
  Vec2 half = Owner().Size() * 0.5f;
  Node* cloud = cloundSeed->Copy(&Owner());
  cloud->SetActive(true);
  cloud->Get<Image>()->colour = Colour{}.WithAlpha(Random::Real(kThinnest, kThickest));
  // nearness runs from 0 at the top to 1 at the bottom: with half.y = 200, a y of -100 gives 300 /
  // 400 = 0.75. A height of 0 would divide by zero and counts as far away.
  float y = Random::Real(-half.y, half.y), nearness = half.y > 0 ? (half.y - y) / (2 * half.y) : 0;
  float jitter = 缩放波动百分比 / 100;
  float scale = Lerp(远处云缩放, 近处云缩放, nearness) * (1 - Random::Real(-jitter, jitter));
  // Half the scaled width, so that a cloud enters and leaves wholly beyond the edges.
  float reach = scale * cloud->Size().x / 2;
  float start = (isRandomX ? Random::Real(-half.x, half.x) : half.x) + reach, end = -half.x - reach;
  float speed = Lerp(远处云速度, 近处云速度, nearness) + Random::Real(速度波动最小值, 速度波动最大值);
  cloud->SetScale(scale);
  cloud->SetPosition({start, y});
  // Distance over speed gives seconds: 1000 units at 100 take 10. The lower bound of 1 guards
  // against fluctuations that bring the speed to zero or below.
  Tween(cloud, (start - end) / std::max(speed, 1.f))
      .Position({end, y})
      .Then([self = Ptr<Effect_Clound>(this), cloud = Ptr<Node>(cloud)] {
        // Without this, the end of a tween would add a new cloud to a node that is being
        // destroyed.
        if (!self || self->Owner().IsDoomed()) return;
        cloud->Destroy();
        self->CreatSprite(false);
      })
      .Start();
  return cloud;
}

}  // namespace game
