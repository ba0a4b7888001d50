// Lets a tap on a building's picture run something.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/input/pointer.h"

namespace game {

class BuildingSkinLogic : public Component, public HandlesClick {
  TYPE(BuildingSkinLogic, Component)
  void Setting(std::function<void()> action) { callback_PointerClick = std::move(action); }
  void OnPointerClick(PointerEvent*) override {
    if (callback_PointerClick) callback_PointerClick();
  }

 private:
  std::function<void()> callback_PointerClick;
};

}  // namespace game
