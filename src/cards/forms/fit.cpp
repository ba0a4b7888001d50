/*
 * Splits the player's skills into those in the five slots and those left over, and lets them be
 * dragged into a slot. RefreshUI builds both lists anew from the manager. A drop changes nothing
 * here by itself: it sends a request, and the answer calls RefreshUI. Slots are numbered from 1,
 * and a skill's index below 1 means that it is in none.
 */
#include "cards/forms/fit.h"

#include <algorithm>

#include "cards/forms/info.h"
#include "cards/manager.h"
#include "cards/table/screen.h"
#include "cards/table/skill_row.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/icons.h"
#include "ui/boxes/message_box.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(BeastlordSkillFitForm, "BeastlordSkillFitForm")
REGISTER(BeastlordSkillFitFormSkillListItem, "BeastlordSkillFitFormSkillListItem")

using Manager = DataManager_BeastlordSkill;
using Skills = List<Ref<TD_RoleSkill>>;

void BeastlordSkillFitForm::Show() {
  Owner().SetActive(true);
  RefreshUI();
}

static Ref<TD_RoleSkill> EmptySlot(int slot) {
  auto empty = New<TD_RoleSkill>();
  bool isOpen = Manager::instance()->Is指定格开启(slot);
  empty->SetState(isOpen ? Manager::BeastlordSkill_技能状态_无 : Manager::BeastlordSkill_技能状态_锁);
  // A locked slot keeps its number, from which its row looks up the level that opens it.
  if (!isOpen) empty->index = slot;
  return empty;
}

void BeastlordSkillFitForm::RefreshUI() {
  constexpr int kSlots = 5;
  // Sex 1 gives image 0 and sex 2 gives image 1; 0 is held at image 0 too.
  imageGroupUI->SetImage(std::max(0, int(MainData::role->sex) - 1));
  Skills left = Skills::NewEmpty(), slots = Skills::NewEmpty();
  for (int slot = 1; slot <= kSlots; ++slot) slots.Add(nullptr);
  for (const auto& skill : Manager::instance()->Get所有技能()) {
    if (skill->index < 1) left.Add(skill);
    // The range has to be tested before the slot is read. The first skill found for a slot keeps
    // it.
    if (skill->index < 1 || skill->index > kSlots || slots[skill->index - 1]) continue;
    skill->SetState(Manager::BeastlordSkill_技能状态_开启);
    slots[skill->index - 1] = skill;
  }
  // Filling the gaps gives the list five rows in slot order, so that OnDrop can take the slot from
  // a row's position.
  for (int i = 0; i < kSlots; ++i) {
    if (!slots[i]) slots[i] = EmptySlot(i + 1);
  }
  listViewAll->SetDataSource(left);
  listViewFit->SetDataSource(slots);
}

void BeastlordSkillFitForm::Btn_修炼() {
  // The form closes to let the player go on training; once today's training is complete it stays
  // open under a message.
  if (!Manager::instance()->Is今天学习完成()) return Hide();
  MessageBox::Show(Lng::GetText("BeastlordSkill.魔法学院"), Lng::GetText("BeastlordSkill.修炼完毕"), {});
}

// --- a slot ---

void BeastlordSkillFitFormSkillListItem::RefreshUI() {
  int state = data->state();
  trs开启->SetActive(state == Manager::BeastlordSkill_技能状态_开启);
  trs锁->SetActive(state == Manager::BeastlordSkill_技能状态_锁);
  trs空->SetActive(state == Manager::BeastlordSkill_技能状态_无);
  if (state == Manager::BeastlordSkill_技能状态_锁)
    text多少级开启->SetText(Replace(Lng::GetText("BeastlordSkill.M级开启"), "$0",
                                    Manager::instance()->Get指定格开启等级(data->index)));
  // Empty and locked rows stop here, since their data is a bare object from EmptySlot with no
  // skill to show.
  if (state != Manager::BeastlordSkill_技能状态_开启 || !data->IsOpened()) return;
  icon->SetPicture(ResLoad::LoadRolsSkillIcon(data->rkId));
  textExp->SetText(RoleSkillListItme::ExpText(*data));
  textLv->Owner().SetActive(data->lv > 0);
  textLv->SetText(GameUtil::多语言替换级别X(Concat(data->lv)));
}

void BeastlordSkillFitFormSkillListItem::Callback_Btn_SkillInfo() {
  if (data->state() == Manager::BeastlordSkill_技能状态_开启)
    SubScreen_RoleSkill::instance->beastlordSkillInfoForm->Show(data, true, {});
}

void BeastlordSkillFitFormSkillListItem::OnBeginDrag(DragableUI* uiDrag) {
  if (data->state() != Manager::BeastlordSkill_技能状态_开启) return uiDrag->Cancel();
  uiDrag->data = data;
}

void BeastlordSkillFitFormSkillListItem::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  auto* skill = drag ? As<TD_RoleSkill>(drag->data.Get()) : nullptr;
  // Refuses what is not an opened skill, a skill dropped on itself and a locked slot. A filled
  // slot does accept a drop.
  if (!skill || !skill->IsOpened() || data == skill || data->state() == Manager::BeastlordSkill_技能状态_锁)
    return;
  event->used = true;
  // The sibling index counts from 0 and slots from 1, so the third row asks for slot 3.
  Ask(this, New<UL_villagecp_roleskill_rig>(skill->rkId, Owner().SiblingIndex() + 1),
      [](GameCmdContext&) { SubScreen_RoleSkill::instance->beastlordSkillFitForm->RefreshUI(); });
}

}  // namespace game
