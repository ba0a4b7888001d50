/*
 * Turns keys and pad buttons into the events of one input source. Each Tick notes when the action
 * control went down, then reads action, stick and skills; while kSkill is held, only the action
 * and the dash are left out. A short press gives onAction on release, a long one a charge.
 */
#include "village/input/joystick_source.h"

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/tree/stage.h"

namespace game {
namespace {

// A key and a button of the pad that do the same.
struct Control {
  int key;
  Pad::Button button;
  bool IsHeld() const { return Input::IsKeyHeld(key) || Pad::IsHeld(button); }
  bool WentDown() const { return Input::KeyWentDown(key) || Pad::WentDown(button); }
  bool WentUp() const { return Input::KeyWentUp(key) || Pad::WentUp(button); }
};
constexpr Control kAction{kKeySpace, Pad::South}, kDash{'e', Pad::East}, kSkill{'q', Pad::LeftShoulder};
constexpr Control kSkills[] = {{'1', Pad::Up},           {'2', Pad::Right}, {'3', Pad::Down},
                               {'4', Pad::Left},         {'5', Pad::West},  {'6', Pad::North},
                               {'7', Pad::RightShoulder}};
constexpr int kLastSkill = '8';  // only on the keyboard

float Axis(int low, int lowLetter, int high, int highLetter) {
  auto held = [](int key, int letter) { return Input::IsKeyHeld(key) || Input::IsKeyHeld(letter); };
  // Opposite directions cancel out, 1 - 1 = 0, and an arrow together with its letter counts once.
  return float(held(high, highLetter)) - float(held(low, lowLetter));
}

}  // namespace

void ARPGInput_Joystick::Tick() {
  // Noted outside ReadAction, so a press made while kSkill is held still counts from its real
  // start.
  if (kAction.WentDown()) aDownTime = Clock::Time();
  if (!kSkill.IsHeld()) ReadAction();
  ReadStick();
  ReadSkills();
}

void ARPGInput_Joystick::ReadAction() {
  if (kAction.IsHeld()) {
    if (!isCharging && Clock::Time() - aDownTime >= ARPGInput2::chargeBeginTime) {
      // Restarted here so that GetChargeTime counts from the start of the charge, not of the
      // press.
      aDownTime = Clock::Time();
      isCharging = true;
      onChargeBegin();
    }
    onMouseDown();
  }
  if (kAction.WentUp()) std::exchange(isCharging, false) ? onChargeEnd() : onAction();
  if (kDash.WentDown()) onRoll();
}

void ARPGInput_Joystick::ReadStick() {
  Vec2 now = {Axis(kKeyLeft, 'a', kKeyRight, 'd'), Axis(kKeyDown, 's', kKeyUp, 'w')};
  // Keys come first; the pad's stick is read only when they add up to zero.
  if (now == Vec2()) now = Pad::Stick();
  if (now != Vec2()) {
    move == Vec2() ? onMoveBegin() : onMoveMove();
  } else if (move != Vec2()) {
    onMoveEnd();
  }
  move = now;
}

void ARPGInput_Joystick::ReadSkills() {
  int number = 0;
  for (const Control& skill : kSkills) {
    if (!onSkill.IsEmpty() && skill.WentDown()) onSkill(number);
    ++number;
  }
  // The loop has left number at 7, so key 8 sends skill 7, just as key 1 sends skill 0.
  if (!onSkill.IsEmpty() && Input::KeyWentDown(kLastSkill)) onSkill(number);
}

Vec2 ARPGInput_Joystick::GetMoveVector() const {
  // Two keys at once give 1,1, which becomes about 0.71,0.71. Zero is returned as it is, having no
  // length to divide by.
  return move == Vec2() ? move : move / move.Length();
}

float ARPGInput_Joystick::GetChargeTime() const {
  return isCharging ? float(Clock::Time() - aDownTime) : 0;
}

}  // namespace game
