#include "village/input/joystick_source.h"

#include "engine/input/input.h"
#include "engine/tree/stage.h"

namespace game {
namespace {

constexpr int kAction = kKeySpace, kDash = 'e', kSkill = 'q';

float Axis(int low, int lowLetter, int high, int highLetter) {
  auto held = [](int key, int letter) { return Input::IsKeyHeld(key) || Input::IsKeyHeld(letter); };
  return float(held(high, highLetter)) - float(held(low, lowLetter));
}

}  // namespace

void ARPGInput_Joystick::Tick() {
  if (Input::KeyWentDown(kAction)) aDownTime = Clock::Time();
  if (!Input::IsKeyHeld(kSkill)) ReadAction();
  ReadStick();
  ReadSkills();
}

void ARPGInput_Joystick::ReadAction() {
  if (Input::IsKeyHeld(kAction)) {
    if (!isCharging && Clock::Time() - aDownTime >= ARPGInput2::chargeBeginTime) {
      aDownTime = Clock::Time();
      isCharging = true;
      onChargeBegin();
    }
    onMouseDown();
  }
  if (Input::KeyWentUp(kAction)) std::exchange(isCharging, false) ? onChargeEnd() : onAction();
  if (Input::KeyWentDown(kDash)) onRoll();
}

void ARPGInput_Joystick::ReadStick() {
  Vec2 now = {Axis(kKeyLeft, 'a', kKeyRight, 'd'), Axis(kKeyDown, 's', kKeyUp, 'w')};
  if (now != Vec2()) {
    move == Vec2() ? onMoveBegin() : onMoveMove();
  } else if (move != Vec2()) {
    onMoveEnd();
  }
  move = now;
}

void ARPGInput_Joystick::ReadSkills() {
  for (int i = 0; i < 8 && !onSkill.IsEmpty(); ++i) {
    if (Input::KeyWentDown('1' + i)) onSkill(i);
  }
}

Vec2 ARPGInput_Joystick::GetMoveVector() const {
  return move == Vec2() ? move : move / move.Length();
}

float ARPGInput_Joystick::GetChargeTime() const {
  return isCharging ? float(Clock::Time() - aDownTime) : 0;
}

}  // namespace game
