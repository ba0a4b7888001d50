/*
 * Plays two effects as panels of their own: an egg that flies in, wobbles and cracks, and an
 * object that flies from one point to another. Show adds the panel and hands its data to SetData.
 * The egg goes by phases: Enter sets the phase, Frame carries it out, the fly-in ends with its
 * tween and the wobble with a tap.
 */
#include "pets/breeding/egg_effects.h"

#include "core/game_util.h"
#include "engine/tree/stage.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(BreedAnim, "BreedAnim")
REGISTER(BreedLuckEffectAnim, "BreedLuckEffectAnim")

using Pop = UIManager::PopHideViewType;

void BreedAnim::Show(int eggId, Vec2 from, std::function<void()> complete) {
  Node* panel = UIManager::AddUI("UI/Breed/BreedAnim", Pop::Alpha变换, 0.2f);
  if (panel) panel->Get<BreedAnim>()->SetData(eggId, from, std::move(complete));
}

void BreedAnim::SetData(int eggId, Vec2 from, std::function<void()> complete) {
  sPos = from;
  onComplete = std::move(complete);
  imageGroupUI_蛋下->SetImage(eggId);
  imageGroupUI_蛋上->SetImage(eggId);
  Enter(kFlyIn);
}

void BreedAnim::Enter(Phase phase) {
  step = phase;
  init = false;
}

void BreedAnim::Btn_Clicked() {
  // Taps count only while the egg wobbles, so a second one can't crack it again.
  if (step == kWobble) Enter(kCrack);
}

void BreedAnim::RemoveUI() {
  UIManager::RemoveUI(&Owner(), Pop::Alpha变换, 0.2f);
}

void BreedAnim::Frame() {
  // True only in a phase's first frame, because Enter clears init; this starts the tweens once.
  bool begins = !std::exchange(init, true);
  if (step == kFlyIn && begins) {
    FlyIn();
  } else if (step == kWobble) {
    // rare runs from 0 to 1 in dTime seconds and is the position on the curve.
    rare += Clock::Delta() / dTime;
    rect_蛋->SetAngle(curve.At(rare) * range);
    if (rare > 1) rare = 0;
  } else if (step == kCrack) {
    rect_蛋->SetAngle(0);
    if (begins) Crack();
  }
}

void BreedAnim::FlyIn() {
  Node* egg = rect_蛋->Parent();
  Tween(egg, 0.2f)
      .WorldPosition(sPos, Tween::From)
      .Scale(1)
      .Then([self = Ptr<BreedAnim>(this)] {
        if (self) self->Enter(kWobble);
      })
      .Start();
}

void BreedAnim::Crack() {
  Tween(rect_蛋->Parent(), 0.2f).Scale(1.5f).Then(Handler<>(this, &BreedAnim::RemoveUI)).Start();
  Tween(trs_蛋下.Get(), 0.2f).Position({0, -40}, Tween::By).Start();
  Tween(trs_蛋上.Get(), 0.2f).Position({0, 40}, Tween::By).Start();
  // Called as the halves begin to part, not at the end. The exchange empties onComplete first, so
  // it can't run twice.
  if (auto complete = std::exchange(onComplete, {})) complete();
}

void BreedLuckEffectAnim::Show(Vec2 from, Vec2 to, std::function<void()> complete) {
  Node* panel = UIManager::AddUI("UI/Breed/BreedLuckEffectAnim", Pop::无变换, 0.2f);
  if (panel) panel->Get<BreedLuckEffectAnim>()->SetData(from, to, std::move(complete));
}

void BreedLuckEffectAnim::SetData(Vec2 from, Vec2 to, std::function<void()> complete) {
  obj_Eff->SetActive(true);
  obj_Eff->SetWorldPosition(from);
  auto arrive = [self = Ptr<BreedLuckEffectAnim>(this), complete] {
    if (complete) complete();
    // The caller goes on at arrival, while the object stays for another second.
    GameUtil::RunDelay(1, [self] {
      if (self) self->Owner().Destroy();
    });
  };
  Tween(obj_Eff.Get(), 0.5f).Delay(0.2f).WorldPosition(to).Then(arrive).Start();
}

}  // namespace game
