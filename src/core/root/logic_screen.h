// The screen in logical pixels: 720 high, or 1080 wide when it is narrower than 3:2.
#pragma once

#include "core/game.h"
#include "engine/tree/stage.h"

namespace game {

class LogicScreen {
 public:
  static int width() { return int(Stage::ScreenSize().x); }
  static int height() { return int(Stage::ScreenSize().y); }
};

}  // namespace game
