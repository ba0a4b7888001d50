// Free stamina, at set times of the day.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class ChargeMana : public Component {
  TYPE(ChargeMana, Component)
  FIELD(uiControlTextPageMain, Ptr<Text>);  // holds the text with "$0" at first
  FIELD(uiControlTextPage, Ptr<Text>);
  FIELD(领取按钮, Ptr<Button>);
  String mainText;

  static void Show();
  void Started() override;
  void Frame() override;
  ACTION(BtnGetMana);
  ACTION(BtnClose);
};

}  // namespace game
