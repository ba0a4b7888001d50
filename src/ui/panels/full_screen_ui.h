// The base of screens that take the whole screen.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class FullScreenUI : public Component {
  TYPE(FullScreenUI, Component)
  bool shown = false;  // from the end of its show to the beginning of its hide
  // Asked before the window stack closes it. Answer, now or later, with true to stay open.
  virtual void OnClosing(std::function<void(bool)> cancel) { cancel(false); }
};

}  // namespace game
