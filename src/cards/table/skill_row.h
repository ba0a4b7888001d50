// A skill of the player: icon, level and experience. A tap tells more; from the list of the fitting form it
// can be dragged into a slot.
#pragma once

#include "data/player/role_skill.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view_item.h"

namespace game {

class DragableUI;

class RoleSkillListItme : public ListRow<TD_RoleSkill> {
  TYPE(RoleSkillListItme, ListViewItem)
  FIELD(rtScrollBar, Ptr<Node>);
  FIELD(rect经验条全满, Ptr<Node>);
  FIELD(textLevel, Ptr<Text>);
  FIELD(lableExp, Ptr<Text>);
  FIELD(imgIcon, Ptr<Image>);

  const Ref<TD_RoleSkill>& roleSkill() const { return data; }
  void Refresh() override { RefreshUI(); }
  void RefreshUI();
  void setExperienceBar(float curValue, float maxValue);
  ACTION(Callback_Btn);
  ACTION(OnBeginDrag, DragableUI* uiDrag);
  void Created() override { maxWidth = rect经验条全满->Size().x; }
  void FixedStep() override;

  static String ExpText(const TD_RoleSkill& skill);  // "30 / 70", or "Max"
  static bool IsAtTop(const TD_RoleSkill& skill);

 private:
  float maxWidth = 0;
  int backupLv = 0;
  Vec2 backupExp;
};

}  // namespace game
