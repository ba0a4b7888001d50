/*
 * Follows touches, or the mouse when there are none, and sorts each into a move, tap, flick or
 * long press. Tick polls the input, ends the touches it no longer saw, then checks the rest for a
 * long press. A touch begins as unkown: distance makes it a move, resting a charge, and End tells
 * a tap from a flick. One move and one charge can run at a time.
 */
#include "village/input/touch_source.h"

#include "engine/input/input.h"
#include "engine/tree/stage.h"

namespace game {

ARPGTouch::ARPGTouch(int finger, Vec2 raw) : id(finger), startTime(Clock::Time()) {
  SetNewRawPos(raw);
  // SetNewRawPos has just put the initial nowPos into lastPos; without this line the first step
  // would be measured from there.
  downPos = lastFixedPos = lastPos = nowPos;
}

Vec2 ARPGTouch::TransPos(Vec2 raw) {
  return raw - Stage::ScreenSize() * 0.5f;
}

void ARPGTouch::SetNewRawPos(Vec2 raw) {
  lastPos = nowPos;
  rawPos = raw;
  nowPos = TransPos(raw);
}

std::vector<Ref<ARPGTouch>> ARPGInput_Touch::Touchs() const {
  // A copy, because callers loop over it while End erases from allTouchs.
  std::vector<Ref<ARPGTouch>> touches;
  for (auto& [id, touch] : allTouchs) touches.push_back(touch);
  return touches;
}

Vec2 ARPGInput_Touch::Way(const Ref<ARPGTouch>& touch) {
  Vec2 way = touch ? touch->nowPos - touch->downPos : Vec2();
  float length = way.Length();
  return length > 0 ? way / length : Vec2();
}

float ARPGInput_Touch::GetChargeTime() const {
  return charge ? float(Clock::Time() - charge->startTime) : 0;
}

ARPGTouch* ARPGInput_Touch::Followed(int id) {
  auto found = allTouchs.find(id);
  return found == allTouchs.end() ? nullptr : found->second.Get();
}

void ARPGInput_Touch::Tick() {
  processed.clear();
  Input::Touches().empty() ? PollMouse() : PollFingers();
  for (auto& touch : Touchs()) {
    // Catches a finger that vanished without an Ended phase, and the mouse once real touches take
    // over.
    if (!processed.contains(touch->id)) End(touch);
  }
  for (auto& touch : Touchs()) CheckHold(*touch);
}

void ARPGInput_Touch::PollMouse() {
  Vec2 position = Input::MousePosition();
  if (Input::MouseWentDown()) {
    if (!Input::IsTouchOnUI(SIM_FINGER_ID)) Begin(SIM_FINGER_ID, position);
  } else if (ARPGTouch* mouse = Followed(SIM_FINGER_ID)) {
    processed.insert(SIM_FINGER_ID);
    if (Input::IsMouseHeld()) return MoveTo(SIM_FINGER_ID, position);
    // End measures the way by nowPos, so the place of release has to be stored first.
    mouse->SetNewRawPos(position);
    End(mouse);
  }
}

void ARPGInput_Touch::PollFingers() {
  auto touches = Input::Touches();
  for (size_t i = 0; i < std::min(MAX_TOUCH, touches.size()); ++i) {
    const Touch& touch = touches[i];
    if (touch.phase == Touch::Began) {
      if (!Input::IsTouchOnUI(touch.id)) Begin(touch.id, touch.position);
      continue;
    }
    ARPGTouch* followed = Followed(touch.id);
    if (!followed) continue;
    processed.insert(touch.id);
    if (touch.phase != Touch::Ended) {
      MoveTo(touch.id, touch.position);
    } else {
      followed->SetNewRawPos(touch.position);
      End(followed);
    }
  }
}

void ARPGInput_Touch::Begin(int id, Vec2 position) {
  // Without this mark Tick would end the new touch in the same frame.
  processed.insert(id);
  if (ARPGTouch* old = Followed(id)) End(old);
  auto touch = New<ARPGTouch>(id, position);
  allTouchs[id] = touch;
  onTouchBegin(touch.Get());
  onMouseDown(touch.Get());
}

void ARPGInput_Touch::MoveTo(int id, Vec2 position) {
  Ref<ARPGTouch> touch = allTouchs[id];
  if (position == touch->rawPos) {
    // Otherwise a resting finger would keep showing its last step as the difference between
    // lastPos and nowPos.
    touch->lastPos = touch->nowPos;
    return;
  }
  touch->SetNewRawPos(position);
  onTouchMove(touch.Get());
  // Compares squares: a way of 9,12 gives 225, which equals 15 * 15 and is already a move.
  bool isFar = (touch->nowPos - touch->downPos).SquaredLength() >= moveThreshold * moveThreshold;
  if (!move && touch->type == ARPGTouch::Type::unkown && isFar) {
    touch->type = ARPGTouch::Type::move;
    move = touch;
    onMoveBegin(touch.Get());
  }
  if (move == touch) onMoveMove(touch.Get());
}

void ARPGInput_Touch::CheckHold(ARPGTouch& touch) {
  double held = Clock::Time() - touch.startTime;
  // A finger that has become a move can't charge any more, however long it then rests.
  if (charge || touch.type != ARPGTouch::Type::unkown || held < ARPGInput2::chargeBeginTime) return;
  touch.type = ARPGTouch::Type::charge;
  // From here on startTime marks the start of the charge, which GetChargeTime counts from.
  touch.startTime = Clock::Time();
  charge = &touch;
  onChargeBegin(&touch);
}

// Taken by value to keep the touch alive after it is erased from allTouchs.
void ARPGInput_Touch::End(Ref<ARPGTouch> touch) {
  using Type = ARPGTouch::Type;
  allTouchs.erase(touch->id);
  onTouchEnd(touch.Get());
  if (move == touch) {
    onMoveEnd(touch.Get());
    move = nullptr;
  }
  if (charge == touch) {
    onChargeEnd(touch.Get());
    charge = nullptr;
  }
  float way = (touch->nowPos - touch->downPos).Length();
  double time = Clock::Time() - touch->startTime;
  // A tap stays just under the limits of a move and a charge: 14.9 against 15, and 0.49 s against
  // 0.5. A flick, such as 120 in 0.2 s, may already be a move, whose onMoveEnd then comes before
  // onRoll.
  if (!action && way <= actionThreshold && time <= actionTime && touch->type == Type::unkown) {
    touch->type = Type::action;
    action = touch;
    onAction(touch.Get());
  } else if (!roll && (touch->type == Type::unkown || touch->type == Type::move) && way >= dashThreshold &&
             time <= dashTime) {
    touch->type = Type::dash;
    roll = touch;
    onRoll(touch.Get());
  }
}

void ARPGInput_Touch::EndAll() {
  for (auto& touch : Touchs()) End(touch);
}

void ARPGInput_Touch::FixedTick() {
  // Until now GetRollVector could read the finished flick, and End let no second tap or flick
  // through.
  roll = action = nullptr;
  for (auto& [id, touch] : allTouchs) touch->lastFixedPos = touch->nowPos;
}

}  // namespace game
