// For developers: an overlay with time, frame rate and memory, and a log of taps.
#pragma once

#include "core/game.h"
#include "engine/input/pointer.h"
#include "engine/tree/component.h"

namespace engine {
class Text;
}

namespace game {

class GameTestUI : public Component {
  TYPE(GameTestUI, Component)
  FIELD(info, Ptr<Text>);
  static void Show();
  void Started() override;
  void Frame() override;

 private:
  float updateInterval = 0.5f, currFPS = 0;
  double lastInterval = 0;
  int frames = 0;
};

class TestPointClick : public Component, public HandlesClick, public HandlesPress {
  TYPE(TestPointClick, Component)
  void OnPointerClick(PointerEvent* event) override;
  void OnPointerDown(PointerEvent* event) override {}
  void OnPointerUp(PointerEvent* event) override;
};

}  // namespace game
