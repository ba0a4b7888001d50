// The buttons below the table, in three groups of which one is shown.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace game {

class RoleSkillButtonGroup : public Component {
  TYPE(RoleSkillButtonGroup, Component)
  enum { UIF_驯兽师技能_FRAME_抽牌, UIF_驯兽师技能_FRAME_换牌跳过, UIF_驯兽师技能_FRAME_买次海捞 };
  FIELD(trsGroup抽牌, Ptr<Node>);
  FIELD(trsGroup换牌跳过, Ptr<Node>);
  FIELD(trsGroup买次海捞, Ptr<Node>);

  int frameIndex() const { return _frameIndex; }
  void SetFrameIndex(int index);  // any other number shows none
  ACTION(Callback_Btn换牌);
  ACTION(Callback_Btn抽牌);
  ACTION(Callback_Btn买次数);
  ACTION(Callback_Btn海底捞月);

 private:
  int _frameIndex = 0;
};

}  // namespace game
