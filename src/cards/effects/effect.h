// What moves in the card game. An effect is a component on the screen's effect node that takes itself away at
// its end; while there is any, the game waits.
//
// Points are places in the world. Cards are identified by their script.
#pragma once

#include <functional>

#include "cards/fragment.h"
#include "cards/table/screen.h"
#include "ui/effects/animations.h"

namespace game {

class CardEffect : public IAnimationEffect {
  TYPE(CardEffect, IAnimationEffect)
  using Callback = std::function<void()>;

 protected:
  template <class T>
  static T* Add() {
    return SubScreen_RoleSkill::instance->trsEffect->Add<T>();
  }
  void After(float seconds, Callback call);  // never, when the effect has ended by then
  void End(Callback callback = {});
};

// An effect with states. Its methods set `nextState`; the next step enters it.
class StepwiseEffect : public CardEffect {
  TYPE(StepwiseEffect, CardEffect)

 protected:
  virtual void Enter() {}  // `curState`
  bool EnterNext();        // false when no state is waiting
  int curState = 0, nextState = 0;
};

}  // namespace game
