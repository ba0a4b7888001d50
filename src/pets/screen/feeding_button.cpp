// The detail page's feed button.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/random.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/pets.h"
#include "net/requests/manor.h"
#include "pets/growth/effects.h"
#include "pets/growth/feeding.h"
#include "pets/screen/detail_page.h"
#include "ui/boxes/info_box.h"

namespace game {

// Starts a routine that feeds as long as `clicked` holds. Lifting the finger, a refused step and
// disabling the page each clear it.
void PetInfoPage_Detail::OnUpDownDown() {
  clicked = true;
  c = StartRoutine(FeedWhileHeld(this));
}

void PetInfoPage_Detail::OnUpDownUP() {
  clicked = false;
  StopRoutine(std::exchange(c, {}));
}

// The first step comes at once, the next ones 0.2 seconds apart. The page may be gone after a
// wait, so `self` is tested before each step.
Routine PetInfoPage_Detail::FeedWhileHeld(Ptr<PetInfoPage_Detail> self) {
  while (self && self->clicked) {
    int meals = self->可以喂食X次();
    if (meals < 1)
      self->clicked = false;
    else
      self->喂食计算和动画(meals);
    co_await Seconds(0.2f);
  }
}

int PetInfoPage_Detail::可以喂食X次() {
  FeedingStep step = NextFeedingStep(*pet, MainData::role->level, MainData::role->goodsNum);
  if (step.refusal) InfoBox::Notice(Lng::GetText(step.refusal));
  return step.meals;
}

// Only the first reason that applies is told: a pet at its highest level is refused for that, even
// if food is short too.
bool PetInfoPage_Detail::可以喂食() {
  const GD_Role& player = *MainData::role;
  const char* refusal = pet->已满级()                                  ? "Contract.已经达到满级"
                        : pet->Get喂食后等级() > player.level          ? "Pet.怪兽等级不能大于主角等级"
                        : player.goodsNum < pet->PetLevel()->feedGoods ? "Pet.食物不足"
                                                                       : nullptr;
  if (refusal) InfoBox::Notice(Lng::GetText(refusal));
  return !refusal;
}

int PetInfoPage_Detail::喂食所需食物数量() const {
  return MealsToNextLevel(*pet) * pet->PetLevel()->feedGoods;
}

void PetInfoPage_Detail::喂食计算和动画(int meals) {
  // Worked out before the pet eats: it may rise a level, and PetLevel() may then name another
  // price.
  int food = meals * pet->PetLevel()->feedGoods;
  feedCount += meals;
  pendingCost += food;
  MainData::role->goodsNum -= food;
  bool rises = false;
  pet->喂食(hasLevelup, rises, meals);
  // Kept for Reapply, which puts the pet back to this state when an answer has overwritten it.
  fedLevel = pet->pLevel;
  fedExperience = pet->pLevelExp;
  if (rises) CreateUpEff();
  for (int i = 5 + Random::Below(3); i > 0; --i) {
    UIEffect_GemCrystal::Create(uiEffectManager.Get(), 粮食图标.Get(), 粮食图标位置->WorldPosition(),
                                parent->pet位置->WorldPosition(), {});
  }
  RefreshAll();
  // Each step restarts the wait before sending, so a held finger gathers its steps into one
  // request.
  SendSoon();
}

void PetInfoPage_Detail::Try上传喂食信息(std::function<void()> finished, bool isModal) {
  if (feedCount < 1) {
    // With nothing to send, `finished` still runs, so a caller needn't tell the two cases apart.
    if (finished) finished();
    return;
  }
  // Send clears feedCount and hasLevelup, so both are used before it, and the callback keeps its
  // own copy of the count.
  int meals = feedCount;
  List<Ref<RE_Building>> around;
  if (hasLevelup) around = pet->Get升级影响的建筑();
  // Runs only for a reply with code 0, so tasks and the daily count don't credit refused meals.
  auto done = [finished, meals] {
    GD_Role& player = *MainData::role;
    player.TaskManager()->Progress_NewPet();
    player.TaskManager()->Progress_Pet();
    player.UpdateDailyTaget("feedPet", meals);
    if (finished) finished();
  };
  Send(New<UL_manorcp_pet2_feed>(around, pet->mypId, meals), done, isModal);
}

void PetInfoPage_Detail::Reapply(const BonValue& purse, int64_t cost) {
  // Only an answer that brings goodsNum has undone the deduction. The cost covers pending and
  // unanswered meals: with 40 pending and 60 sent, 100 is taken off again.
  if (purse["goodsNum"]) MainData::role->goodsNum -= int(cost);
  if (feedCount < 1) return;
  pet->pLevel = fedLevel;
  pet->pLevelExp = fedExperience;
}

void PetInfoPage_Detail::ClearPending() {
  PredictingPage::ClearPending();
  // fedLevel and fedExperience may keep old values, as Reapply reads them only while feedCount is
  // at least 1.
  feedCount = 0;
  hasLevelup = false;
}

void PetInfoPage_Detail::Disabled() {
  clicked = false;
  ClearGrowth(effTrs);
  if (MainData::role) Try上传喂食信息();  // none after log-out
}

}  // namespace game
