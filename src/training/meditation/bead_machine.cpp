/*
 * Plays a lever machine: a pull throws the balls up, the door opens, balls vanish from the glass
 * one by one and beads fly to their slots. ResetMachine has to come first, since the lever does
 * nothing while rigList is empty, and ShowBall sets which beads will fly. Delays start the stages,
 * while Frame drops balls as long as num is positive and moves beads as long as launched is not
 * negative. canClick blocks further pulls until the last bead has landed.
 */
#include "training/meditation/bead_machine.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/random.h"
#include "core/text_util.h"
#include "engine/tree/stage.h"
#include "net/request.h"

namespace game {

REGISTER(MeditationAnim, "MeditationAnim")
REGISTER(MeditationAnimTrigger, "MeditationAnimTrigger")

constexpr int kBallsOut = 5;

void MeditationAnimTrigger::OnBallEnter(Ball* ball) {
  // Added at the back, so DropBalls takes the ball that has been in the zone longest.
  mainView->可掉落列表.push_back(&ball->Owner());
}
void MeditationAnimTrigger::OnBallExit(Ball* ball) {
  std::erase(mainView->可掉落列表, &ball->Owner());
}

void MeditationAnim::Later(float seconds, void (MeditationAnim::*step)()) {
  GameUtil::RunDelay(seconds, [self = Ptr<MeditationAnim>(this), step] {
    if (self) (self.Get()->*step)();
  });
}

void MeditationAnim::SetStatic(bool isStatic) {
  for (const Ptr<Ball>& ball : rigList) {
    if (ball) ball->isStatic = isStatic;
  }
}

static ImageGroupUI* BeadIn(const Node* slot) {
  return slot && slot->ChildCount() > 0 ? slot->Child(0)->Get<ImageGroupUI>() : nullptr;
}

void MeditationAnim::ResetMachine(bool clearBall) {
  constexpr float kSettling = 2;
  if (cloneObj) cloneObj->DestroyNow();
  switcher_门->SetIdx(0);
  num = 0;
  可掉落列表.clear();
  rigList.clear();
  // The glass in use is a copy, so each reset starts from the seed's arrangement of balls.
  cloneObj = trs_冥想珠父节点->Copy(trs_冥想珠父节点->Parent());
  cloneObj->SetSiblingIndex(trs_冥想珠父节点->SiblingIndex());
  cloneObj->SetActive(true);
  for (Ball* ball : cloneObj->Get<BallHeap>()->Balls()) rigList.push_back(ball);
  for (const Ptr<Node>& slot : ballPosList) {
    ImageGroupUI* bead = BeadIn(slot.Get());
    // Without clearBall, beads of kind 0 stay in their slots and the others go.
    if (bead && (clearBall || bead->GetIdx() != 0)) bead->Owner().DestroyNow();
  }
  // The balls get two seconds to settle before they are frozen. If the lever was pulled meanwhile,
  // canClick is false and they stay loose; if another reset replaced this heap, its own delay
  // takes over.
  GameUtil::RunDelay(kSettling, [self = Ptr<MeditationAnim>(this), heap = cloneObj] {
    if (self && heap && self->canClick) self->SetStatic(true);
  });
}

void MeditationAnim::ShowBall(const List<int>& beads) {
  ballIdx = beads.Data();
}

void MeditationAnim::TestFire() {
  ShowBall({0, 1, 2, 3, 4, 5});
  Btn_拉杆();
}

// --- the lever ---

void MeditationAnim::Btn_拉杆() {
  if (!canClick || rigList.empty()) return;
  canClick = false;
  SetStatic(false);
  for (const Ptr<Ball>& ball : rigList) {
    if (ball) ball->Push({0, force * Random::Real(0.9f, 1.f)});
  }
  Tween(trs_拉杆旋转体.Get(), 0.15f)
      .Angle(0)
      .Then([self = Ptr<MeditationAnim>(this)] {
        if (!self) return;
        // Both delays count from the end of the lever's turn, so the door opens half a second
        // before the beads start.
        self->Later(0.5f, &MeditationAnim::OpenDoor);
        self->Later(1, &MeditationAnim::FlyToPos);
      })
      .Start();
}

void MeditationAnim::OpenDoor() {
  switcher_门->SetIdx(1);
  GameUtil::RunNextFrame(1, [door = switcher_门] {
    if (door) door->SetIdx(2);
  });
}

// --- balls and beads ---

void MeditationAnim::FlyToPos() {
  Tween(trs_拉杆旋转体.Get(), 2).Angle(-50).Start();
  num = kBallsOut;
  dbTime = 0;
  ballDic.clear();
  launched = 0;
  // The delays only set the pace; which bead goes next is read from launched, not from i.
  for (int i = 0; i < int(ballIdx.size()); ++i) Later(float(i) * 间隔时间, &MeditationAnim::LaunchNext);
}

// A slot that holds a bead of the drawn kind keeps it.
void MeditationAnim::LaunchNext() {
  // With more beads than slots, the surplus calls end here.
  if (launched >= std::min(ballPosList.Count(), int(ballIdx.size()))) return;
  Node* slot = ballPosList[launched].Get();
  int kind = ballIdx[size_t(launched++)];
  ImageGroupUI* bead = BeadIn(slot);
  if (!bead || bead->GetIdx() != kind) Launch(slot, kind);
}

void MeditationAnim::Launch(Node* slot, int kind) {
  // launched has already been raised, so the first bead starts at (0 - 2.5) * 72 = -180 degrees
  // and the sixth at 180.
  float turn = (float(launched - 1) - 2.5f) * 72;
  Node* bead = obj_BallSeed->Copy(&Owner());
  bead->SetActive(true);
  bead->Get<ImageGroupUI>()->SetImage(kind);
  bead->SetWorldPosition(ballStartPos->WorldPosition());
  bead->SetScale(ballStartPos->Scale());
  bead->SetAngle(turn);
  Tween(bead, 1).Scale(slot->Scale()).Angle(0).Start();
  bead->SetParent(slot, Node::Keep::World);
  ballDic.push_back({bead, slot->WorldPosition(), 0});
}

void MeditationAnim::Frame() {
  if (num > 0) DropBalls();
  if (launched >= 0) FlyBeads();
}

void MeditationAnim::DropBalls() {
  dbTime -= Clock::Delta();
  // The time runs on while no ball is in the zone, so the next one to come in drops at once.
  if (dbTime >= 0 || 可掉落列表.empty()) return;
  dbTime = 间隔时间;
  if (const Ptr<Node>& ball = 可掉落列表.front()) ball->SetActive(false);
  // A hidden ball is left out of BallHeap::Balls, so no exit is reported for it and it has to be
  // taken off the list by hand.
  可掉落列表.erase(可掉落列表.begin());
  if (--num == 0) {
    GameUtil::RunDelay(0.5f, [self = Ptr<MeditationAnim>(this)] {
      if (self) self->SetStatic(true);
    });
  }
}

// The machine is done when every bead has had its turn and none is in the air.
void MeditationAnim::FlyBeads() {
  constexpr float kHeight = 100;
  bool done = launched >= std::min(ballPosList.Count(), int(ballIdx.size()));
  Vec2 start = ballStartPos->WorldPosition();
  for (Flight& flight : ballDic) {
    if (!flight.bead) continue;
    // The last step can go beyond 1, so the bead is set exactly on its target a frame later. The
    // machine can't finish before that, because the step itself cleared done.
    if (flight.time >= 1) {
      flight.bead->SetWorldPosition(flight.target);
      continue;
    }
    flight.time += Clock::Delta();
    Vec2 place = Lerp(start, flight.target, flight.time);
    flight.bead->SetWorldPosition(place + Vec2{0, moveHCurve.At(flight.time) * kHeight});
    done = false;
  }
  if (!done) return;
  ballDic.clear();
  // Stops FlyBeads in Frame. This and canClick are set before the callback, so onComplete may
  // already pull the lever again.
  launched = -1;
  canClick = true;
  if (onComplete) onComplete();
}

void MeditationAnim::Add灵识(Vec2 end, const List<int>& beads) {
  for (int i = 0; i < std::min(beads.Count(), ballPosList.Count()); ++i) {
    ImageGroupUI* bead = BeadIn(ballPosList[i].Get());
    // Only slots whose kind in the list is 0 send something, and it is a copy; the bead itself
    // stays in its slot.
    if (beads[i] != 0 || !bead) continue;
    Node* copy = bead->Owner().Copy(&Owner());
    copy->SetWorldPosition(bead->Owner().WorldPosition());
    Tween(copy, 1).WorldPosition(end).Easing(Ease::CubicOut).Start();
    Tween(copy, 1)
        .Scale(0.25f)
        .Then([copy = Ptr<Node>(copy)] {
          if (copy) copy->Destroy();
        })
        .Start();
  }
}

}  // namespace game
