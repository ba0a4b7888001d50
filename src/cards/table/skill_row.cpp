/*
 * Shows one skill in a list and keeps the row up to date. RefreshUI copies the level and
 * experience it has drawn, and FixedStep redraws the row when the skill no longer matches these
 * copies.
 */
#include "cards/table/skill_row.h"

#include <algorithm>

#include "cards/forms/info.h"
#include "cards/manager.h"
#include "cards/table/screen.h"
#include "core/text_util.h"
#include "res/icons.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(RoleSkillListItme, "RoleSkillListItme")

bool RoleSkillListItme::IsAtTop(const TD_RoleSkill& skill) {
  // The list's length serves as the highest level: with 5 entries a skill of level 5 is at the
  // top.
  return skill.lv == DataManager_BeastlordSkill::instance()->LvExpList().Count();
}

String RoleSkillListItme::ExpText(const TD_RoleSkill& skill) {
  Vec2 exp = skill.GetCurExp();
  return IsAtTop(skill) ? String("Max") : String(Concat(exp.x, " / ", exp.y));
}

void RoleSkillListItme::RefreshUI() {
  if (!data) return;
  backupExp = data->GetCurExp();
  backupLv = data->lv;
  imgIcon->SetPicture(ResLoad::LoadRolsSkillIcon(data->rkId));
  imgIcon->colour = data->IsOpened() ? Colour{} : Colour{0.55f, 0.55f, 0.55f, 0.6f};
  imgIcon->shade = data->IsOpened() ? Shade::Plain : Shade::Grey;
  // A skill at the top gets a full bar whatever its experience, to go with the text "Max".
  IsAtTop(*data) ? setExperienceBar(1, 1) : setExperienceBar(backupExp.x, backupExp.y);
  lableExp->Owner().SetActive(data->IsOpened());
  lableExp->SetText(ExpText(*data));
  textLevel->Owner().SetActive(data->lv > 0);
  textLevel->SetText(GameUtil::多语言替换级别X(Concat(data->lv)));
}

void RoleSkillListItme::setExperienceBar(float curValue, float maxValue) {
  // 30 of 70 fills 3/7 of maxWidth. A maximum of 0 gives an empty bar instead of a division by
  // zero.
  float part = maxValue > 0 ? std::clamp(curValue / maxValue, 0.f, 1.f) : 0;
  rtScrollBar->SetSize({maxWidth * part, rtScrollBar->Size().y});
}

void RoleSkillListItme::FixedStep() {
  if (data && (data->lv != backupLv || !(data->GetCurExp() == backupExp))) RefreshUI();
}

void RoleSkillListItme::Callback_Btn() {
  SubScreen_RoleSkill::instance->beastlordSkillInfoForm->Show(data, false, {});
}

void RoleSkillListItme::OnBeginDrag(DragableUI* uiDrag) {
  Node* page = Owner().Parent();
  // The row is known to lie in the fitting form by its grandparent's name, so renaming that node
  // would end the dragging. Skills not yet opened cannot be dragged either.
  bool isToFit = page && page->Parent() && page->Parent()->Name() == "Content_xiulian";
  if (!isToFit || !data->IsOpened()) return uiDrag->Cancel();
  uiDrag->data = data;
}

}  // namespace game
