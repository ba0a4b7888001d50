// What the radar can do, what it could do, and what that costs.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/draw/text.h"

namespace game {

class RadarInfoView : public Component {
  TYPE(RadarInfoView, Component)
  FIELD(textInfo, Ptr<Text>);
  static bool CanBeRaised();  // the player has the level and the diamonds
  void Show(std::function<void()> callback_Closed);
  void InitUI();
  ACTION(雷达升级);
  ACTION(Hide);

 private:
  std::function<void()> callback_Closed;
};

}  // namespace game
