// Holds the player back for some seconds before a stage begins.
#pragma once

#include <functional>

#include "engine/draw/text.h"

namespace game {
using namespace engine;

class MiniGameReady : public Component {
  TYPE(MiniGameReady, Component)
  FIELD(text_数字, Ptr<Text>);
  FIELD(block, Ptr<Node>);
  float time = 5;
  std::function<void()> onComplete;
  static void Show(float time, std::function<void()> onComplete);
  void Started() override;
  void Frame() override;
};

}  // namespace game
