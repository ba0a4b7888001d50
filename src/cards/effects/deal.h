// How cards come to the table and into the hand.
#pragma once

#include "cards/effects/flights.h"

namespace game {

// From the dealer, one by one, until the hand is full.
class Effect_Deal : public StepwiseEffect {
  TYPE(Effect_Deal, StepwiseEffect)
  static void Show(Callback callback_Closed);
  void Frame() override;

 private:
  void Enter() override;
  void Callback_延迟发牌();
  Callback callback_Closed;
};

// The hand is laid down at its place below the table.
class Effect_HoldDown : public StepwiseEffect {
  TYPE(Effect_HoldDown, StepwiseEffect)
  static void Show();
  void Frame() override;

 private:
  void Enter() override;
  void LayDown(const Card& card);
  int indexCard = 0, holdNum = 0;
};

// The drawn card takes its place among the others, where one was played.
class Effect_Insert : public FlyingEffect {
  TYPE(Effect_Insert, FlyingEffect)
  static void Show(Callback callback_Closed);
};

// The next cards of the pile are laid out face up.
class Effect_Preview : public CardEffect {
  TYPE(Effect_Preview, CardEffect)
  static void Show(Callback callback_Closed);

 private:
  void Callback_State_缓行0();
  void Callback_State_缓行1();
  Callback callback_Closed;
  int indexCard = 0, count返回的数量 = 0;
};

// A new day: the pile grows to a full deck.
class Effect_RrefreshTable : public StepwiseEffect {
  TYPE(Effect_RrefreshTable, StepwiseEffect)
  static void Show(Callback callback_Closed);
  void FixedStep() override;

 private:
  void Enter() override;
  Callback callback_Closed;
};

}  // namespace game
