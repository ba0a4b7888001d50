// Diamonds for stamina or for gold by one press, without the shop and without a question.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Text;
}

namespace game {

class DailyMana : public Component {
  TYPE(DailyMana, Component)
  FIELD(uiControlTextPage提示, Ptr<Text>);
  int doCount = 0;  // bought while it is open

  static DailyMana* Show();
  void Enabled() override { UpdateView(); }  // diamonds bought meanwhile may allow more exchanges
  void Started() override;
  void UpdateView();
  ACTION(BtnBuyMana);
  ACTION(BtnCloseView);
};

class DailyTreasury : public Component {
  TYPE(DailyTreasury, Component)
  FIELD(uiControlTextPage提示, Ptr<Text>);
  int doCount = 0;

  static void Show();
  void Enabled() override { UpdateView(); }
  void Started() override;
  void UpdateView();
  ACTION(BtnBuyGold);
  ACTION(BtnCloseView);
};

}  // namespace game
