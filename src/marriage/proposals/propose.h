// Asking another player to become the player's partner: a ring, and some words.
#pragma once

#include "engine/draw/text.h"
#include "engine/widgets/input_field.h"
#include "ui/players/role_head.h"

namespace game {

class ProposeUI : public Component {
  TYPE(ProposeUI, Component)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(prices, List<Ptr<Text>>);  // of the three rings
  FIELD(msg, Ptr<InputField>);
  FIELD(邀请信息, Ptr<Text>);
  Ref<GD_Role> role;  // who is asked
  static void Show(const Ref<GD_Role>& role);
  ACTION(On求婚Click, int ring);
  ACTION(OnClose);
  void Started() override;

 private:
  void Send(int ring);
};

}  // namespace game
