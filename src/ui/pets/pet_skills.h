// What a pet can do: its active skill, and the list of its passive ones.
#pragma once

#include "data/seeds/skills.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"

namespace game {

class TD_Pet;

class SkillInfoUI : public Component {
  TYPE(SkillInfoUI, Component)
  FIELD(绝招说明, Ptr<Text>);
  void SetData(const Ref<SD_Skill>& skill);
};

class BdSkillInfoUI : public Component {
  TYPE(BdSkillInfoUI, Component)
  FIELD(绝招说明, Ptr<Text>);
  FIELD(绝招说明2, Ptr<Text>);
  void SetData(const Ref<SD_BdSkill>& bdSkill);
};

class BeidongSkillListItem : public ListRow<SD_BdSkill> {
  TYPE(BeidongSkillListItem, ListViewItem)
  FIELD(bdSkillInfoUI, Ptr<BdSkillInfoUI>);
  void Refresh() override { bdSkillInfoUI->SetData(data); }
};

class BeidongSkillListView : public Component {
  TYPE(BeidongSkillListView, Component)
  FIELD(listView, Ptr<ListView>);
  void SetData(const Ref<TD_Pet>& pet);
};

}  // namespace game
