// What a skill does.
#pragma once

#include <functional>

#include "data/player/role_skill.h"
#include "engine/draw/text.h"

namespace game {

class RoleSkillListItme;

class BeastlordSkillInfoForm : public Component {
  TYPE(BeastlordSkillInfoForm, Component)
  FIELD(textTitle, Ptr<Text>);
  FIELD(textInfo, Ptr<Text>);
  FIELD(skillItem, Ptr<RoleSkillListItme>);
  // Active only if Show was called with showUninstall.
  FIELD(trsBtn卸载, Ptr<Node>);

  // Needs a skill with a seed, since the description is read from it. The callback may be empty.
  void Show(const Ref<TD_RoleSkill>& petInfo, bool showUninstall, std::function<void()> callBack_closed);
  void Hide();
  ACTION(Callback_Btn_关闭) { Hide(); }
  ACTION(Callback_Btn_卸载);

 private:
  // Later changes to the caller's skill do not reach the open form.
  Ref<TD_RoleSkill> petInfo;  // a copy
  std::function<void()> callBack_closed;
};

}  // namespace game
