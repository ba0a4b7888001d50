// A convoy seen closely, and the way to rob it.
#pragma once

#include "competition/escort/convoy.h"
#include "engine/draw/sprite.h"
#include "ui/players/role_head.h"

namespace game {

class EscortInfoBox : public Component {
  TYPE(EscortInfoBox, Component)
  FIELD(玩家名, Ptr<Text>);
  FIELD(拦截信息, Ptr<Text>);
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(战斗背景, Ref<Sprite>);
  FIELD(拦截面板, Ptr<Node>);  // of somebody else's
  FIELD(护送面板, Ptr<Node>);  // of the player's own
  Ref<EscortInfo> data;
  static void Show(const Ref<EscortInfo>& convoy);
  void SetData(const Ref<EscortInfo>& convoy);
  void Refresh();
  ACTION(Close);
  ACTION(Button_劫镖_Clicked);

 private:
  const char* Refusal() const;  // none when it may be robbed
  void Rob(std::function<void()> closeFormation);
};

}  // namespace game
