// A disciple's screen: the master, the day's lesson, and graduation.
#pragma once

#include <functional>

#include "engine/widgets/button.h"
#include "social/mentors/mentorship.h"
#include "ui/players/role_head.h"

namespace game {

// Keeps no copy of the relation: the drawing and the handlers that need the master look it up each
// time, and do nothing if it has ended.
class StudyForm : public Component {
  TYPE(StudyForm, Component)
  FIELD(rectMasterIcon, Ptr<Node>);
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(text师德, Ptr<Text>);
  FIELD(text师父等级, Ptr<Text>);
  FIELD(trsBtn接受传道, Ptr<Node>);
  FIELD(text受道描述, Ptr<Text>);
  FIELD(textClose亲密值, Ptr<Text>);
  FIELD(rect亲密度BAR, Ptr<Node>);
  // The closeness bar's length at full closeness; keep it above the 10 that RefeshView uses as the
  // shortest bar.
  FIELD_SET(width条条最大宽度, 200, float);
  FIELD(text亲密值描述, Ptr<Text>);
  static void Show();
  // Can be called repeatedly; it only reads stored data and sends nothing.
  void RefeshView();
  ACTION(Callback_Btn_接受传道);
  ACTION(Callback_Btn_断绝关系);
  ACTION(Callback_Btn_师父ICON);
  ACTION(Callback_Btn_聊天);
  ACTION(Callback_Btn_帮助);
  ACTION(Callback_Btn_关闭) { Close(); }
  void Close();
  void Started() override;

 private:
  void BeginDay();
  void Graduate(int id);
  void Learn(int id);
};

// Both sides are asked before they part.
void AskToPart(const Ref<GD_Role>& partner, std::function<void()> yes);

}  // namespace game
