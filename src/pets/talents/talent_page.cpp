/*
 * Shows the six talents of a pet and raises their levels ahead of the server. 执行升级 changes money
 * and level locally, notes the new level in 升级信息 and calls SendSoon, so several clicks share one
 * request. Try上传升级信息 sends what is pending at once; this happens before another pet is shown, when
 * the page is disabled and before the evolution box opens. Reapply lays levels still pending over
 * the data of a reply.
 */
#include "pets/talents/talent_page.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "net/requests/village_n_to_y.h"
#include "pets/talents/evolution_box.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"

namespace game {

REGISTER(PetInfoPage_Tianfu, "PetInfoPage_Tianfu")

// --- what is shown ---

void PetInfoPage_Tianfu::SetPet(const Ref<TD_Pet>& shown) {
  // The request takes its id from pet, so pending levels must leave before pet changes.
  if (pet != shown) Try上传升级信息();
  pet = shown;
  Refresh();
}

void PetInfoPage_Tianfu::Refresh() {
  ShowValues();
  int kind = 0;
  // The order has to match the numbers of GiftType, because the type is counted up from 0.
  for (const Ptr<GiftInfoUI>& talent : {生命, 攻击, 普防, 绝攻, 绝防, 法防})
    talent->SetData(*pet, TD_Pet::GiftType(kind++));
  Refresh当前天赋信息();
}

void PetInfoPage_Tianfu::Refresh当前天赋信息() {
  升级->interactable = pet->Gift是否能升级(当前天赋类型);
  强化->interactable = pet->Gift是否能强化(当前天赋类型);
  int needed = pet->Gift强化等级(当前天赋类型);
  // With level 30 needed, a pet of level 25 sees the level demand, one of level 30 the hint about
  // materials; 0 leaves the line empty.
  强化条件->SetText(needed == 0            ? String()
                    : pet->pLevel < needed ? Replace(Lng::GetText("Main.怪兽等级需求模版"), "$0", needed)
                                           : Lng::GetText("UI.需要材料"));
  当前天赋->SetData(*pet, 当前天赋类型);
}

void PetInfoPage_Tianfu::Gift_Clicked(int grifIndex) {
  当前天赋类型 = TD_Pet::GiftType(grifIndex);
  Refresh当前天赋信息();
}

// --- levels ---

void PetInfoPage_Tianfu::Button_升级_Clicked() {
  if (!pet->Gift是否能升级(当前天赋类型))
    InfoBox::Notice(Lng::GetText("Tianfu.天赋不能超过怪兽等级"));
  else if (MessageBox::Show满足金币(pet->GetGift升级花费(当前天赋类型)))
    执行升级();
}

static Ref<RE_PetGift_petGift_Level>& EntryOf(RE_PetGift_petGift& batch, const String& key) {
  using Batch = RE_PetGift_petGift;
  constexpr std::pair<const char*, Ref<RE_PetGift_petGift_Level> Batch::*> kEntries[] = {
      {"HP", &Batch::HP}, {"PG", &Batch::PG}, {"PF", &Batch::PF}, {"JG", &Batch::JG},
      {"JF", &Batch::JF}, {"FG", &Batch::FG}, {"FF", &Batch::FF}};
  // Returns the slot itself, even when it is still null, so the caller can create the entry in
  // place. An unknown key throws.
  for (const auto& [name, member] : kEntries) {
    if (key == name) return batch.*member;
  }
  throw Fault(Concat("no talent is called ", key));
}

void PetInfoPage_Tianfu::执行升级() {
  // Read once before the level rises, so money and pendingCost move by the same sum.
  int price = pet->GetGift升级花费(当前天赋类型);
  MainData::role->money -= price;
  pendingCost += price;
  Ref<TD_PetGift> talent = pet->GetGift(当前天赋类型);
  ++talent->Level;
  ++times;
  if (!升级信息) 升级信息 = New<RE_PetGift_petGift>();
  Ref<RE_PetGift_petGift_Level>& entry = EntryOf(*升级信息, talent->type);
  if (!entry) entry = New<RE_PetGift_petGift_Level>();
  // The level reached, not the step: two clicks from 7 leave 9 here and 2 in times.
  entry->Level = talent->Level;
  Refresh();
  SendSoon();
}

void PetInfoPage_Tianfu::Try上传升级信息(std::function<void()> finished, bool isModal) {
  if (!升级信息) {
    // With nothing pending, the follow-up runs at once.
    if (finished) finished();
    return;
  }
  auto request = New<UL_villagecp_petgift_uppetgift>(pet->mypId, 升级信息);
  // The count is copied, because ClearPending sets times back to 0.
  auto done = [finished, levels = times] {
    MainData::role->UpdateDailyTaget("upPetGift", levels);
    if (finished) finished();
  };
  Send(request, done, isModal);
}

void PetInfoPage_Tianfu::Reapply(const BonValue& purse, int64_t cost) {
  // Money from the server does not know the pending cost yet: 1000 with 50 pending becomes 950.
  // Without money in the reply the earlier deduction still stands.
  if (purse["money"]) MainData::role->money -= cost;
  if (!升级信息) return;
  for (const Ptr<GiftInfoUI>& shown : {生命, 攻击, 普防, 绝攻, 绝防, 法防}) {
    Ref<TD_PetGift> talent = pet->GetGift(shown->giftType);
    // Levels are absolute, so setting them again does no harm.
    if (const auto& raised = EntryOf(*升级信息, talent->type)) talent->Level = raised->Level;
  }
}

void PetInfoPage_Tianfu::ClearPending() {
  PredictingPage::ClearPending();
  升级信息 = nullptr;
  times = 0;
}

void PetInfoPage_Tianfu::Disabled() {
  if (MainData::role) Try上传升级信息();  // none after log-out
}

// --- grades ---

void PetInfoPage_Tianfu::Button_强化_Clicked() {
  // The box opens once the pending levels are through, so grade and levels do not cross.
  Try上传升级信息(Handler<>(this, &PetInfoPage_Tianfu::执行强化));
}

void PetInfoPage_Tianfu::执行强化() {
  PetGiftEvolutionBox::Show(this, pet, 当前天赋类型);
}

}  // namespace game
