// Keys and pads: the arrows or W A S D steer, space acts, E rolls, the digits 1 to 8 are skills; with Q held
// the digits are the second set of buttons, and space and E do nothing.
#pragma once

#include "village/input/arpg_input.h"

namespace game {

class ARPGInput_Joystick : public IARPGInput {
 public:
  Event<> onMoveBegin, onMoveMove, onMoveEnd, onAction, onRoll, onMouseDown, onChargeBegin, onChargeEnd;
  Event<int> onSkill;

  void Tick() override;
  Vec2 GetMoveVector() const override;
  Vec2 GetRollVector() const override { return GetMoveVector(); }
  float GetMoveIntensity() const override { return move.Length() * 100; }
  float GetChargeTime() const override;

 private:
  void ReadAction();
  void ReadStick();
  void ReadSkills();
  bool isCharging = false;
  double aDownTime = 0;
  Vec2 move;
};

}  // namespace game
