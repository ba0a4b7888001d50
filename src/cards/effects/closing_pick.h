// The closing pick of the day: five cards are shown, turned and mixed; the player takes one.
#pragma once

#include "cards/effects/forming.h"

namespace game {

class Effect_HaiLao : public StepwiseEffect {
  TYPE(Effect_HaiLao, StepwiseEffect)
  static void Show(Callback callback_removed);
  void FixedStep() override { EnterNext(); }

 private:
  void Enter() override;
  void Callback_State0_飞牌();
  void Callback_State1_节奏();
  void Callback_State3_节奏();
  void Swap();
  Callback callback_removed;
  int indexCard = 0;
};

// What the taken card is, and the skill that it completes.
class Effect_HaiLaoII : public StepwiseEffect {
  TYPE(Effect_HaiLaoII, StepwiseEffect)
  static void Show(Callback callback_closed);
  void FixedStep() override;

 private:
  void Enter() override;
  void CheckSet();
  Callback callback_closed;
  int timer = 0;
};

}  // namespace game
