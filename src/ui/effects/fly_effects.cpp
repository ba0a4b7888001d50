/*
 * Copies a picture or text, hangs the copy under the manager's root and flies it to a target.
 * CopyWith puts the copy where the seed stands, and a Create may then move it before the flight.
 * Feed, gem and text use FlyTo, a timed tween, while crystal and pet steer themselves in Frame
 * towards the place given to Setting. On arrival the callback runs first, then the node is
 * destroyed.
 */
#include "ui/effects/fly_effects.h"

#include <cmath>

#include "core/random.h"
#include "engine/draw/groups.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "ui/effects/tweens.h"

namespace game {

REGISTER(UIEffectManager, "UIEffectManager")
REGISTER(UIEffect, "UIEffect")
REGISTER(UIEffect_Feed, "UIEffect_Feed")
REGISTER(UIEffect_Gem, "UIEffect_Gem")
REGISTER(UIEffect_Text, "UIEffect_Text")
REGISTER(UIEffect_GemCrystal, "UIEffect_GemCrystal")
REGISTER(UIEffect_Pet, "UIEffect_Pet")

constexpr float kPi = 3.1415927f;

static Vec2 RandomIn(Rect r) {
  return {Random::Real(r.x, r.Right()), Random::Real(r.y, r.Top())};
}

void UIEffectManager::Add(Component* uiEffect) {
  uiEffect->Owner().SetParent(root ? root.Get() : &Owner(), Node::Keep::World);
}

Node* UIEffect::CopyOf(Node* seed) {
  Node* copy = seed->Copy();
  Vec2 scale = seed->WorldScale();
  // The copy leaves the seed's parents, so it takes the scale seen in the world. A seed mirrored
  // in x is copied unmirrored.
  copy->SetScale({std::abs(scale.x), scale.y});
  copy->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  copy->SetSize(seed->Size());
  copy->SetWorldPosition(seed->WorldPosition());
  return copy;
}

void UIEffect::FlyTo(Vec2 target, float seconds, Callback onFinished) {
  Ptr<Node> node = &Owner();
  node->SetActive(true);
  Tween(node.Get(), seconds)
      .WorldPosition(target)
      .Then([node, onFinished] {
        if (onFinished) onFinished();
        // The callback may already have destroyed the node.
        if (node) node->Destroy();
      })
      .Start();
}

UIEffect_Feed* UIEffect_Feed::Create(UIEffectManager* manager, Node* image, Rect start, Rect target,
                                     Callback onFinished) {
  auto* effect = CopyWith<UIEffect_Feed>(manager, image);
  effect->Owner().SetWorldPosition(RandomIn(start));
  effect->FlyTo(RandomIn(target), 0.4f, std::move(onFinished));
  return effect;
}

UIEffect_Gem* UIEffect_Gem::Create(UIEffectManager* manager, Node* seed, Vec2 pos, Callback onFinished) {
  auto* effect = CopyWith<UIEffect_Gem>(manager, seed);
  effect->FlyTo(pos, 0.5f, std::move(onFinished));
  return effect;
}

UIEffect_Text* UIEffect_Text::Create(UIEffectManager* manager, Node* seed, const String& content, Vec2 pos,
                                     Callback onFinished) {
  auto* effect = CopyWith<UIEffect_Text>(manager, seed);
  if (auto* text = effect->Owner().GetBelow<Text>(Node::Which::All)) text->SetText(content);
  auto* group = effect->Owner().GetOrAdd<CanvasGroup>();
  group->alpha = 1;
  effect->Owner().SetWorldPosition(pos);
  effect->FlyTo(pos + Vec2{0, 150}, 0.8f, std::move(onFinished));
  // Faded out after 0.7 seconds, before the flight ends at 0.8 and destroys the node.
  alphaTo(group, 0.7f, 0);
  return effect;
}

UIEffect_GemCrystal* UIEffect_GemCrystal::Create(UIEffectManager* manager, Node* image, Vec2 startPos,
                                                 Vec2 endPos, Callback onFinished) {
  auto* effect = CopyWith<UIEffect_GemCrystal>(manager, image);
  effect->Owner().SetWorldPosition(startPos);
  effect->Owner().SetActive(true);
  effect->Setting(endPos, std::move(onFinished));
  return effect;
}

void UIEffect_GemCrystal::Setting(Vec2 target, Callback done) {
  endPos = target;
  onFinished = std::move(done);
  curAngle = Random::Real(0, 2 * kPi);
  curSpeed = Random::Real(14, 18);
  curAngleSpeed = 16 * kPi / 180;
}

void UIEffect_GemCrystal::Frame() {
  Vec2 at = Owner().WorldPosition(), way = endPos - at;
  // Arrival is within 10 of the target. A step is at most 18, shorter than the 20 across that
  // circle, so a straight flight does not leap over it.
  if (way.SquaredLength() < 100) {
    Ptr<Node> node = &Owner();
    // A copy is called, since the callback may destroy this effect and onFinished with it.
    if (auto done = onFinished) done();
    if (node) node->Destroy();
    return;
  }
  // The limit grows from 16 by 2 degrees a frame, or the flight could circle its target for ever.
  // After 82 frames it is 180 and no turn is cut.
  curAngleSpeed += 2 * kPi / 180;
  // The remainder takes the short way round: from 350 degrees to 10 it gives 20, not -340.
  float turn = std::remainder(std::atan2(way.y, way.x) - curAngle, 2 * kPi);
  curAngle += Clamp(turn, -curAngleSpeed, curAngleSpeed);
  Owner().SetWorldPosition(at + Vec2{std::cos(curAngle), std::sin(curAngle)} * curSpeed);
}

UIEffect_Pet* UIEffect_Pet::Create(UIEffectManager* manager, Object* pet, Node* image, Vec2 endPos) {
  UIEffect_Pet* effect = nullptr;
  for (auto* flying :
       (manager->root ? manager->root.Get() : &manager->Owner())->GetAllBelow<UIEffect_Pet>()) {
    if (flying->pet == pet) effect = flying;
  }
  if (!effect) {
    effect = CopyWith<UIEffect_Pet>(manager, image);
    effect->pet = pet;
  }
  // One under way flies on from where it is, but draws a new direction and speed.
  effect->Setting(endPos, {});
  return effect;
}

}  // namespace game
