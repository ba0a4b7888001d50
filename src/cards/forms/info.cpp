/*
 * Shows one skill from a copy made in Show, and can ask for it to be taken out of its slot. The
 * form stays open until the answer comes, which refreshes the slots and then closes it.
 */
#include "cards/forms/info.h"

#include "cards/forms/fit.h"
#include "cards/table/screen.h"
#include "cards/table/skill_row.h"
#include "core/main_data.h"
#include "data/seeds/skills.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"

namespace game {

REGISTER(BeastlordSkillInfoForm, "BeastlordSkillInfoForm")

void BeastlordSkillInfoForm::Show(const Ref<TD_RoleSkill>& skill, bool showUninstall,
                                  std::function<void()> closed) {
  Owner().SetActive(true);
  petInfo = New<TD_RoleSkill>();
  petInfo->SettingEx(skill);
  callBack_closed = std::move(closed);
  skillItem->SetData(petInfo.Get());
  textTitle->SetText(MainData::GetIdentifyName(petInfo->rkId));
  textInfo->SetText(petInfo->seed()->desc);
  trsBtn卸载->SetActive(showUninstall);
}

void BeastlordSkillInfoForm::Hide() {
  // The callback runs while the form is still active, and it is kept until the next Show replaces
  // it.
  if (callBack_closed) callBack_closed();
  Owner().SetActive(false);
}

void BeastlordSkillInfoForm::Callback_Btn_卸载() {
  // Slot 0 means no slot; slots for battle start at 1.
  Ask(this, New<UL_villagecp_roleskill_rig>(petInfo->rkId, 0), [this](GameCmdContext&) {
    SubScreen_RoleSkill::instance->beastlordSkillFitForm->RefreshUI();
    Hide();
  });
}

}  // namespace game
