/*
 * Runs the two panels around a stay in the foster house: one chooses length and rate and sends the
 * pet there, the other shows what it gained. The settings report back through two callbacks,
 * onComplete with the server's reply and onClose on closing. The result compares two snapshots of
 * the pet, so the first must be taken before the request that collects the experience. From there
 * the same pet can be sent to the same place again.
 */
#include "guild/activities/foster_forms.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/rules/guild.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "data/seeds/social.h"
#include "data/seeds/vip.h"
#include "guild/activities/foster_house.h"
#include "guild/guilds.h"
#include "net/ask.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(GuildActPetConfigUI, "GuildActPetConfigUI")
REGISTER(GuildActPetGetExpUI, "GuildActPetGetExpUI")

using Way = UIManager::PopHideViewType;

// Gives the text key of the refusal, or null when the pet may grow. The level must be strictly
// lower: for a player at 30 a pet at 29 passes and one at 30 doesn't.
static const char* WhyNoGrowth(const TD_Pet& pet) {
  if (pet.已满级()) return "Contract.已经达到满级";
  return pet.pLevel < MainData::role->level ? nullptr : "Pet.怪兽等级不能大于主角等级";
}

bool CanGrow(const TD_Pet& pet) {
  return !WhyNoGrowth(pet);
}

bool MayGrow(const TD_Pet& pet) {
  const char* refusal = WhyNoGrowth(pet);
  if (refusal) InfoBox::Notice(Lng::GetText(refusal));
  return !refusal;
}

static int ExperienceAnHour(int level) {
  return MainData::role->myGuild ? MainData::role->myGuild->公会寄养经验(level) : 0;
}

// --- the settings ---

void GuildActPetConfigUI::Show(const Ref<TD_Pet>& pet, int pos, Complete onComplete,
                               std::function<void()> onClose) {
  if (!MayGrow(*pet)) return;
  auto* panel = UIManager::AddUI(UI_PATH, Way::上下浮动)->Get<GuildActPetConfigUI>();
  panel->pet = pet;
  panel->pos = pos;
  panel->onComplete = std::move(onComplete);
  panel->onClose = std::move(onClose);
  int needed = MainData::sd_allseeds()->petLevel_map().Get(pet->pLevel)->upLevelExp;
  panel->petInfoUI->SetPet(pet);
  panel->经验值->SetText(Concat(pet->pLevelExp, "/", needed));
  // 30 of 120 fills a quarter; a level that needs nothing shows a full bar instead of dividing by
  // zero.
  panel->经验条->SetValue(needed > 0 ? float(pet->pLevelExp) / float(needed) : 1);
}

int GuildActPetConfigUI::LongestTime() {
  Ref<SD_VipPrivilege> privilege = MainData::role->GetVipPrivilege();
  return privilege ? privilege->gPetTime : 0;
}

void GuildActPetConfigUI::Started() {
  Toggle_经验倍数选择(1);
  // A privilege of 8 keeps the second button and hides the third; without one the limit is 0 and
  // both go.
  if (LongestTime() <= 7) 寄养按钮2->SetActive(false);
  if (LongestTime() <= 11) 寄养按钮3->SetActive(false);
}

int GuildActPetConfigUI::Price(int hours) const {
  const SD_GuildPet& rules = *MainData::sd_allseeds()->guild()->pet;
  return 经验倍数 == 4 ? rules.expFB4.Get(hours) : 经验倍数 == 2 ? rules.expFB2.Get(hours) : 0;
}

void GuildActPetConfigUI::Toggle_经验倍数选择(int times) {
  // Stored first, because Price() below reads it.
  经验倍数 = times;
  每小时获得经验->SetText(Concat(ExperienceAnHour(pet->pLevel) * times));
  for (const auto& price : 饲养花费选择) price->SetIdx(times == 1 ? 0 : 1);
  for (int i = 0; i < 钻石饲养花费.Count() && times > 1; ++i) {
    钻石饲养花费[i]->SetText(Concat(Price(GuildRules::kFosterHours[i])));
  }
}

void GuildActPetConfigUI::Foster(int hours) {
  if (hours > GuildRules::kFosterHours[0] && LongestTime() < hours)
    return void(InfoBox::Notice(Lng::GetText("Main.VIP等级不够")));
  if (!MessageBox::Show满足钻石(Price(hours))) return;
  // The request counts places from 1. The handler runs on failures too, so the panel closes either
  // way and onComplete must check ctx.code itself.
  Ask(this, New<UL_villagecp_guild_actPetSetPet>(pet->mypId, pos + 1, hours, 经验倍数),
      [this](GameCmdContext& ctx) {
        if (onComplete) onComplete(ctx);
        Btn_关闭();
      },
      {.on = On::AnyReply});
}

void GuildActPetConfigUI::Btn_关闭() {
  // Emptied before the call, so that closing twice runs it once.
  if (onClose) std::exchange(onClose, {})();
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

// --- the result ---

GuildActPetGetExpData::GuildActPetGetExpData(int mypId) : pet(MainData::role->mypets.Get(mypId)) {
  // Copied as numbers, since the pet itself may have changed by the time the two moments are
  // compared.
  if (pet) growth = {pet->pLevel, pet->pLevelExp};
}

void GuildActPetGetExpUI::Show(const GuildActPetGetExpData& before, const GuildActPetGetExpData& now,
                               int index, const TD_GuildActPetDetail& td) {
  constexpr float kSecondsForALevel = 3;
  auto* panel = UIManager::AddUI(UI_PATH, Way::Alpha变换)->Get<GuildActPetGetExpUI>();
  panel->pet = now.pet;
  panel->index = index;
  panel->petInfoUI->SetPet(before.pet);
  panel->petExp->SetData(before.growth, now.growth, kSecondsForALevel);
  // Counted at the level before the stay: 100 an hour at double rate for 8 hours gives +1600.
  panel->获得经验->SetText(Concat("+", ExperienceAnHour(before.growth.pLevel) * td.expMultiple * td.time));
}

void GuildActPetGetExpUI::Btn_继续寄养() {
  Btn_领回怪兽();
  if (GuildActPetUI::instance) GuildActPetUI::instance->BtnOnClick_GuildActPetGetExpUI(pet, index);
}

void GuildActPetGetExpUI::Btn_领回怪兽() {
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

}  // namespace game
