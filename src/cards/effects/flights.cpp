/*
 * Moves cards and icons across the screen and takes them away again. An effect makes its object,
 * keeps it in objNew and moves it, either by a tween through Fly or by hand in its own step. Both
 * ways end in Remove. A callback, where there is one, runs before that, so an effect that it
 * starts is there before this one goes and the game keeps waiting in between.
 */
#include "cards/effects/flights.h"

#include <cmath>

#include "cards/manager.h"
#include "cards/table/fragment_item.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "res/icons.h"
#include "res/res2.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(FlyingEffect, "FlyingEffect")
REGISTER(Effect_DealSpriteMove, "Effect_DealSpriteMove")
REGISTER(Effect_MakeSkillAndMove, "Effect_MakeSkillAndMove")
REGISTER(Effect_ManaFragmentRotate, "Effect_ManaFragmentRotate")
REGISTER(Effect_ManaFragmentRotateII, "Effect_ManaFragmentRotateII")

using Manager = DataManager_BeastlordSkill;

// The left of a circle, turned.
static Vec2 OnCircle(float degrees) {
  // 0 degrees gives (-1, 0), 90 gives (0, -1), 180 gives (1, 0) and 270 gives (0, 1).
  float angle = degrees * 3.14159265f / 180;
  return {-std::cos(angle), -std::sin(angle)};
}

void FlyingEffect::MakeCard(int script, int state, Vec2 place, Node* parent) {
  objNew = Res2::Load<Template>(BeastlordSkillFormFragmentListItem::UIPATH)->Copy(parent ? parent : &Owner());
  objNew->SetWorldPosition(place);
  objNew->Get<BeastlordSkillFormFragmentListItem>()->SetData(
      BeastlordSkillFragmentData::Make(script, state).Get());
}

// After the flight the object waits timeStop seconds, then done runs and both are removed. With a
// timeStop of 0 there is no wait.
void FlyingEffect::Fly(Vec2 end, float duration, float timeStop, Callback done) {
  auto arrived = [this, done] {
    if (done) done();
    Remove();
  };
  Tween(objNew.Get(), duration)
      .WorldPosition(end)
      .Easing(Ease::QuadOut)
      .Then([this, timeStop, arrived] { timeStop > 0 ? After(timeStop, arrived) : arrived(); })
      .Start();
}

void FlyingEffect::Remove() {
  // The object is a child of the effect node or of the caller's parent, not of this component, so
  // it would stay behind if it were not destroyed here.
  if (objNew) objNew->DestroyNow();
  DestroyNow();
}

void Effect_DealSpriteMove::Show(std::function<void(int)> closed, Vec2 start, Vec2 end, int script,
                                 float duration, float timeStop, Node* trsParent) {
  auto* effect = Add<Effect_DealSpriteMove>();
  effect->MakeCard(script, Manager::BeastlordSkill_碎片状态_翻牌, start, trsParent);
  effect->Fly(end, duration, timeStop, [closed, script] {
    if (closed) closed(script);
  });
}

void Effect_MakeSkillAndMove::Show(Callback closed, Vec2 start, Vec2 end, int skillID, float duration,
                                   float timeStop) {
  constexpr float kSlower = 3;
  auto* effect = Add<Effect_MakeSkillAndMove>();
  Node* icon = Res2::Load<Template>("UI/RolSkill/Prefab/RoleSkillIcon.prefab")->Copy(&effect->Owner());
  Part<Image>(*icon).SetPicture(ResLoad::LoadRolsSkillIcon(skillID));
  icon->SetWorldPosition(start);
  effect->objNew = icon;
  effect->Fly(end, duration * kSlower, timeStop, std::move(closed));
}

void Effect_ManaFragmentRotate::Show(int script, Vec2 start, float startAngle, Node* trsParent) {
  auto* effect = Add<Effect_ManaFragmentRotate>();
  effect->MakeCard(script, Manager::BeastlordSkill_碎片状态_翻牌, start, trsParent);
  // The radius is the distance from the world's origin, so startAngle has to fit start, or the
  // card jumps at the first step.
  effect->startR = start.Length();
  effect->curAngleFP = startAngle;
  effect->startTime = Clock::RealTime();
}

void Effect_ManaFragmentRotate::FixedStep() {
  constexpr float frameMax = 0.8f, kTurn = 360;  // degrees a second
  // The radius shrinks evenly to 0 in 0.8 seconds, while the card turns by about 288 degrees. From
  // 100 it is down to 50 after 0.4 seconds.
  float radius = startR * (1 - Clamp(curFrame / frameMax, 0, 1));
  curAngleFP = std::fmod(curAngleFP + Clock::kFixedStep * kTurn, 360.f);
  if (objNew) objNew->SetWorldPosition(OnCircle(curAngleFP) * radius);
  // The time is read at the end of a step, so the card has been placed at radius 0 before it is
  // removed.
  if (curFrame >= frameMax) return Remove();
  curFrame = float(Clock::RealTime() - startTime);
}

void Effect_ManaFragmentRotateII::Show(Callback removed, int script, Vec2 start, Vec2 end) {
  auto* effect = Add<Effect_ManaFragmentRotateII>();
  effect->MakeCard(script,
                   script < 0 ? Manager::BeastlordSkill_碎片状态_扣牌 : Manager::BeastlordSkill_碎片状态_翻牌,
                   start);
  effect->callback_removed = std::move(removed);
  effect->start = start;
  effect->end = end;
  effect->startTime = Clock::RealTime();
}

void Effect_ManaFragmentRotateII::Frame() {
  float way = Clamp(float(Clock::RealTime() - startTime) / duration, 0, 1);
  // From x -100 to 100 the angle falls from 360 to 180 and passes 270, above the middle. The other
  // way it falls from 180 to 0 and passes 90, below it.
  float angle = (start.x < end.x ? 360 : 180) - 180 * way;
  Vec2 middle{(start.x + end.x) / 2, start.y};
  objNew->SetWorldPosition(middle + OnCircle(angle) * (std::abs(end.x - start.x) / 2));
  if (way < 1) return;
  if (callback_removed) callback_removed();
  Remove();
}

}  // namespace game
