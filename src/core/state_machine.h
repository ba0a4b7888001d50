// The state machine behind most screens and long flows. There is no table of transitions: any action may
// change to any state, and the machine runs the exit and enter actions around the change.
#pragma once

#include <functional>
#include <map>

#include "core/game.h"

namespace game {

template <class T>
struct SimpleStateMachineState {
  T state{};
  std::function<void()> enter, update, exit;
};

template <class T>
class SimpleStateMachine {
 public:
  using Step = std::function<void()>;

  // A second registration of a state replaces the first.
  void Register(T state, Step enter = {}, Step exit = {}, Step update = {}) {
    states_[state] = {state, std::move(enter), std::move(update), std::move(exit)};
  }

  // Changing to the current state runs its exit and enter actions again. An unregistered state is legal and
  // idle. An enter action may change the state itself.
  void ChangeState(T state) {
    if (auto* current = Current()) Call(current->exit);
    preState = curState;
    curState = state;
    entered_ = states_.count(state) != 0;
    firstFrame = true;
    if (auto* current = Current()) Call(current->enter);
  }

  void Update() {
    if (auto* current = Current()) Call(current->update);
    firstFrame = false;  // even if the update changed the state
  }

  T curState{};
  T preState{};
  bool firstFrame = true;

 private:
  const SimpleStateMachineState<T>* Current() const {
    auto found = entered_ ? states_.find(curState) : states_.end();
    return found == states_.end() ? nullptr : &found->second;
  }
  // The action may replace its own registration.
  static void Call(Step step) {
    if (step) step();
  }
  std::map<T, SimpleStateMachineState<T>> states_;
  bool entered_ = false;  // the current state had a record when it was entered
};

}  // namespace game
