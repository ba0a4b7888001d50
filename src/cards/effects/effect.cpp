/*
 * Runs an effect's delays, its end and its change of states; a waiting state is cleared before it
 * is entered, so Enter can already set the next one.
 */
#include "cards/effects/effect.h"

namespace game {

REGISTER(CardEffect, "CardEffect")
REGISTER(StepwiseEffect, "StepwiseEffect")

void CardEffect::After(float seconds, Callback call) {
  Tween(this, seconds).Then(std::move(call)).Start();
}

void CardEffect::End(Callback callback) {
  if (callback) callback();
  DestroyNow();
}

bool StepwiseEffect::EnterNext() {
  if (nextState < 0) return false;
  curState = std::exchange(nextState, -1);
  Enter();
  return true;
}

}  // namespace game
