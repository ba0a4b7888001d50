/*
 * Fills skill texts and the list of passive skills, whose rows hand their seed to BdSkillInfoUI.
 */
#include "ui/pets/pet_skills.h"

#include "data/player/pet.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(SkillInfoUI, "SkillInfoUI")
REGISTER(BdSkillInfoUI, "BdSkillInfoUI")
REGISTER(BeidongSkillListItem, "BeidongSkillListItem")
REGISTER(BeidongSkillListView, "BeidongSkillListView")

void SkillInfoUI::SetData(const Ref<SD_Skill>& skill) {
  Write(绝招说明, skill ? String(Concat(skill->Name(), "\n", skill->desc)) : "");
}

void BdSkillInfoUI::SetData(const Ref<SD_BdSkill>& skill) {
  Write(绝招说明, skill ? skill->Name() : "");
  Write(绝招说明2, skill ? skill->desc : "");
}

void BeidongSkillListView::SetData(const Ref<TD_Pet>& pet) {
  // No pet gives an empty source, so a reused list drops the rows of the pet before.
  listView->SetDataSource(pet ? DataSource(pet->被动技()) : DataSource());
  listView->Refresh();
}

}  // namespace game
