// The choice of a head.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/widgets/button.h"

namespace game {

class ChangeIconForm : public Component {
  TYPE(ChangeIconForm, Component)
  FIELD(button_确定, Ptr<Button>);
  FIELD(headGroup, Ptr<Node>);  // its toggles carry the heads' numbers as names: 1.. for women, then men
  static void Show(std::function<void()> changed);
  ACTION(Toggle, Node* head);
  ACTION(Btn_确定);
  ACTION(Close);
  void Started() override;

 private:
  std::function<void()> callBack_closed;
  String iconId = "0";
};

}  // namespace game
