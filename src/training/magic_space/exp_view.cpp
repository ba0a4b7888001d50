/*
 * Shows how much experience a pet can take in from the magic space, and either absorbs it or pays
 * diamonds to refresh the quality. Show hands over the pet and the callbacks after the panel is
 * made, and Started reads them, so Started has to run later than that. Both buttons first check
 * the pet's future level against the player's, then ask the server, and the screen changes on the
 * reply.
 */
#include "training/magic_space/exp_view.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/logic_screen.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/magic_space.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(MagicSpace_ExpView, "MagicSpace_ExpView")

using MagicSpaceRules::kPurest, MagicSpaceRules::kWeakest;

// Needs a loaded role with a magic space; neither is checked here.
static const TD_MagicSpace& Space() {
  return *MainData::role->myMagicSpace;
}
static const SD_MagicSpace& Rules() {
  return *MainData::sd_allseeds()->MagicSpace();
}

void MagicSpace_ExpView::Show(const Ref<TD_Pet>& pet, int cellIndex, Complete onComplete,
                              std::function<void()> updateData) {
  Node* panel = UIManager::AddUI("UI/MagicSpace/MagicSpace_ExpView", UIManager::PopHideViewType::上下浮动);
  auto* view = panel ? panel->Get<MagicSpace_ExpView>() : nullptr;
  if (!view) return;
  view->pet = pet;
  view->cellIndex = cellIndex;
  view->onComplete = std::move(onComplete);
  view->updateData = std::move(updateData);
}

void MagicSpace_ExpView::RemoveUI() {
  HideTooltip();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void MagicSpace_ExpView::Started() {
  // The full width has to be measured before UpdateExperienceBar first shortens the node, since
  // every later width is a part of it.
  mask_经验条_Width = mask_经验条->Size().x;
  UpdatePetIcon(pet);
  刷新界面();
}

// --- what is shown ---

void MagicSpace_ExpView::UpdatePetIcon(const Ref<TD_Pet>& shown) {
  pet = shown;
  petInfoUI->SetPet(pet);
  for (int i = 0; i < NPC名字.Count() && i < Rules().NPC.Count(); ++i) {
    NPC名字[i]->SetText(MainData::GetIdentifyName(Rules().NPC[i]->Id));
  }
  UpdateExperienceBar();
}

void MagicSpace_ExpView::UpdateExperienceBar() {
  Ref<SD_PetLevel> row = pet->PetLevel();
  int needed = row ? row->upLevelExp : 0;
  // A level without a row, or one that needs nothing, shows a full bar. With 30 of 120 the part is
  // 0.25, so a bar 200 wide is cut to 50.
  float part = needed > 0 ? float(pet->pLevelExp) / float(needed) : 1;
  mask_经验条->SetSize({Clamp(mask_经验条_Width * part, 0.1f, mask_经验条_Width), mask_经验条->Size().y});
  textEx_经验->SetText(Concat(pet->pLevelExp, " / ", needed));
}

// The level of the space picks the row and the quality picks the column, counted from kWeakest. An
// unknown level or a quality out of range brings 0.
int64_t MagicSpace_ExpView::GetExp(int npcId) {
  for (const Ref<SD_MagicSpaceItem>& row : Rules().Items) {
    if (row->level != Space().bLv) continue;
    const int64_t exp[] = {row->exp1, row->exp2, row->exp3, row->exp4, row->exp5};
    return npcId >= kWeakest && npcId <= kPurest ? exp[npcId - kWeakest] : 0;
  }
  return 0;
}

int MagicSpace_ExpView::GetFB() {
  const SD_MagicSpaceRefreshNPC& rule = *Rules().RefreshNPC;
  // The price grows with each refresh up to a ceiling. With a price of 10, a span of 5 and a
  // maximum of 30, three refreshes make it 25, and six make it 30 instead of 40.
  return std::min(rule.FBPrice + rule.FBPriceSpan * Space().refNPCTimes, rule.FBPriceMax);
}

static String ExpText(int npcId) {
  return Replace(Lng::GetText("MagicSpace.经验"), "$0", MagicSpace_ExpView::GetExp(npcId));
}

void MagicSpace_ExpView::刷新界面() {
  int quality = Space().NPCId;
  刷新->interactable = quality != kPurest;
  刷新花费->SetText(Concat(GetFB()));
  // Qualities start at kWeakest, the lists of nodes at 0.
  SetIndex(quality - kWeakest);
  空间品质->SetText(Replace(Lng::GetText("MagicSpace.品质"), "$0", MainData::GetIdentifyName(quality)));
  吸收经验->SetText(ExpText(quality));
}

void MagicSpace_ExpView::SetIndex(int idx) {
  for (int i = 0; i < 选中框.Count(); ++i) 选中框[i]->SetActive(i == idx);
  for (int i = 0; i < images_图标.Count(); ++i) {
    images_图标[i]->colour = i == idx ? Colour{} : Colour{0.45f, 0.45f, 0.45f, 1};
  }
}

void MagicSpace_ExpView::ShowTooltip(int idx) {
  HideTooltip();
  int quality = Rules().NPC[idx]->Id;
  lastToolTip = Tooltip::Show(Concat(MainData::GetIdentifyName(quality), "\n", ExpText(quality)),
                              tipsPos[idx]->WorldPosition(), Tooltip::PosStyle::Top,
                              float(LogicScreen::width()) / 2, 3);
}

void MagicSpace_ExpView::HideTooltip() {
  if (lastToolTip) lastToolTip->Hide();
}

// --- taking it in ---

bool MagicSpace_ExpView::MayRise(int64_t exp) const {
  // Compares the level the pet would reach, not the one it has; reaching exactly the player's
  // level is allowed.
  if (pet->Get吸收经验后等级(exp) <= MainData::role->level) return true;
  InfoBox::Notice(Lng::GetText("Pet.怪兽等级不能大于主角等级"));
  return false;
}

void MagicSpace_ExpView::确定按钮() {
  HideTooltip();
  if (pet->已满级()) {
    InfoBox::Notice(Lng::GetText("Contract.已经达到满级"));
    return;
  }
  int64_t exp = GetExp(Space().NPCId);
  if (!MayRise(exp)) return;
  auto request = New<UL_villagecp_magicspace2_addExpByMagic>(pet->mypId, cellIndex, pet->Get升级影响的建筑());
  // Both levels are worked out when the request is made, so the reply compares with the state
  // before it. An unchanged level is passed on as 0, which means no level-up.
  Ask(this, request, [this, exp, old = pet->pLevel, level = pet->Get吸收经验后等级(exp)](GameCmdContext&) {
    pet->pLevel = level;
    OnAbsorbed(exp, level > old ? level : 0);
  });
}

// level: the new one, or 0.
void MagicSpace_ExpView::OnAbsorbed(int64_t exp, int level) {
  String text = Concat(Lng::GetText("MagicSpace.获得经验"), exp);
  if (level > 0) text = Concat(text, Lng::GetText("MagicSpace.等级升至M"), level);
  InfoBox::Notice(GameUtil::替换回车(text));
  updateData();
  RemoveUI();
  // A member is called after RemoveUI here, so this order relies on the component outliving that
  // call.
  onComplete(level > 0);
  MainData::role->UpdateDailyTaget("magicspace", 1);
  MainData::role->TaskManager()->Progress_Pet();
  MainData::role->TaskManager()->Progress_NewPet();
}

void MagicSpace_ExpView::刷新按钮() {
  HideTooltip();
  // Tests the next better quality: if the pet would outgrow the player with that, no refresh is
  // sold, and MayRise tells why. The purest is ruled out first, as it has no next one.
  if (Space().NPCId == kPurest || !MayRise(GetExp(Space().NPCId + 1))) return;
  int price = GetFB();
  if (!MessageBox::Show满足钻石(price)) return;
  // The player may confirm after this view is gone, so it is held by a Ptr and tested.
  auto refresh = [self = Ptr<MagicSpace_ExpView>(this)] {
    if (!self) return;
    Ask(self.Get(), New<UL_villagecp_magicspace2_refreshNPC>(),
        [self](GameCmdContext&) { self->刷新界面(); });
  };
  MessageBox::Show花费钻石确认(price, refresh, {});
}

}  // namespace game
