// Finding gems, picking them up, dissolving them, and giving one to a pet.
#include <algorithm>

#include "activities/gems/find_gem.h"
#include "core/main_data.h"
#include "data/player/gem.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "pets/gear/gem_page.h"
#include "pets/gear/gem_rows.h"

namespace game {
namespace {

// The player holds a gem that no pet wears. Several lessons below take this as their starting
// point or as a reason to skip.
bool HasIdleGem() {
  return MainData::role->空闲宝石().Count() > 0;
}
// Any gem will do, whoever wears it now.
bool HasRaisedGem() {
  for (auto [id, gem] : MainData::role->myGems) {
    if (gem->gLevel > 1) return true;
  }
  return false;
}
// Without a record of the hunt the count is 0. The functions below test it before they touch
// myGemFind, which may be null.
int Found() {
  return MainData::role->myGemFind ? MainData::role->myGemFind->FindGemCount() : 0;
}
// An id without a seed gives 0, which the tests below treat as a low quality.
int QualityOf(int gemId) {
  Ref<SD_GemItem> seed = MainData::sd_allseeds()->gem_map().Get(gemId);
  return seed ? seed->Quality : 0;
}
int FirstFoundQuality() {
  return Found() == 0 ? 0 : QualityOf(MainData::role->myGemFind->GetFindGemTypes()[0]);
}
// The player isn't led to dissolve a gem that he may have hunted for himself.
bool HasFoundGoodGem() {
  return Found() > 0 && std::ranges::any_of(MainData::role->myGemFind->GetFindGemTypes().Data(),
                                            [](int gemId) { return QualityOf(gemId) > 2; });
}
// The first in the list that the player has enough crystals for.
Ref<TD_Gem> GemToRaise() {
  int crystals = MainData::role->myGemFind ? MainData::role->myGemFind->exp : 0;
  for (const Ref<TD_Gem>& gem : PetInfoPage_Gem::IdleGems()) {
    if (!gem->已满级() && crystals >= gem->升级经验值()) return gem;
  }
  return nullptr;
}
// Looks for the entry by the gem itself, since its place in the list isn't known. Gives null while
// the page is closed or no gem can be paid for; both are tested in the loop's condition.
Node* RowOfGemToRaise() {
  auto* page = TaskUtil::GetUIByNameInChild<PetInfoPage_Gem>("PetInfo");
  Ref<TD_Gem> gem = GemToRaise();
  for (int i = 0; page && gem && i < page->宝石列表->GetDataSource().Count(); ++i) {
    auto* item = As<GemItem>(page->宝石列表->GetDataSource()[i]);
    if (item->gem == gem) return page->宝石列表->TurnTo(item);
  }
  return nullptr;
}

// The list may have been left on another page.
Node* RowOfFirstGem() {
  auto* page = TaskUtil::GetUIByNameInChild<PetInfoPage_Gem>("PetInfo");
  if (page && page->宝石列表->curPageIndex != 0) page->宝石列表->SetPage(0, false);
  return FirstRow("PetInfo/宝石列表")();
}

// One find of quality 3 counts as well as an idle gem. The same test skips the first hunt and lets
// that lesson follow without gold.
bool HasFirstGem() {
  return HasIdleGem() || (Found() == 1 && FirstFoundQuality() == 3);
}
bool HasGemsToSpare() {
  return GemToRaise() || HasRaisedGem() || Found() > 1;
}

bool CanPayHunter() {
  return MainData::role->money >= FindGemRecord::GetNpcCost(0);
}
// Gold that was promised may still be on its way.
bool IsBroke(GuideTaskAction_Form& form) {
  // Both must hold: the timer is past 150 and the gold still falls short of the first seeker's
  // price. Gold that arrives in time keeps the lesson going.
  constexpr int kPatience = 150;
  return form.timer > kPatience && !CanPayHunter();
}

// The lesson is over if the player has learnt it already.
GuideWork Unless(bool (*isLearnt)()) {
  // Takes a plain function pointer, so a lambda passed here can't capture anything.
  return [=](GuideTaskAction_Form& form) {
    if (isLearnt()) form.Go(kEnd);
  };
}
GuideTest When(bool (*test)()) {
  return [=](GuideTaskAction_Form&) { return test(); };
}
// The part before the slash is the screen that must be shown: "FindGem/寻宝区" waits for "FindGem",
// then marks the first row of the whole path.
GuideWork AtFirst(std::string list) {
  return In(Shown(list.substr(0, list.find('/'))), FirstRow(list));
}

}  // namespace

// One table of states serves ten entry points, and `step` picks the state to begin with: step 2
// begins at 5, steps 7 and 8 both at 10, step 9 at 16. Step 6 begins at 50, which ends at once.
GuideStep GuideTaskAction_LieMing(int step) {
  constexpr int kFirst[] = {0, 3, 5, 6, 7, 8, 50, 10, 10, 16};  // state, by step
  constexpr int kFinding = 1, kFindingMore = 4, kDissolving = 5, kRaising = 7;
  GuideWork open = [](GuideTaskAction_Form& form) {
    // An open gem screen makes the way through the building needless, so lessons can put step 0 in
    // front of the others.
    TaskUtil::GetAll<FindGem>().empty() ? Focus(Building_宝石奇遇)(form) : form.Go(kEnd);
  };
  auto hasGem = [](GuideTaskAction_Form&) {
    auto* page = TaskUtil::GetUIByNameInChild<PetInfoPage_Gem>("PetInfo");
    return page && page->pet && page->pet->宝石().Count() > 0;
  };
  // The tests come first, so the screen's flag is set only if there is really something to
  // dissolve. It is taken back when the step is removed.
  GuideWork dissolve = [=](GuideTaskAction_Form& form) {
    if (HasRaisedGem() || Found() < 2 || HasFoundGoodGem()) return form.Go(kEnd);
    if (auto* screen = TaskUtil::GetUIByNameInChild<FindGem>("FindGem")) screen->is教学 = true;
  };
  // State 10 is shared: raising goes on to 9, dressing a pet to 11. The plus signs turn its two
  // lambdas into function pointers, for otherwise the conditional would have no common type.
  // Raising a gem ends in 13 as soon as any gem is above level 1.
  GuideStates states{
      {0, "等待Shower消失", open, {}, {{Opening(), 1}}},
      ChooseBuilding(1, Building_宝石奇遇, 2),
      {2, "选中设置", {}, AtMenu("bsqu宝石奇遇"), {{Shown("FindGem"), kEnd}}},
      {3,
       "寻找到1颗紫色品质宝石",
       Unless(HasFirstGem),
       AtFirst("FindGem/寻宝区"),
       {{When([] { return Found() >= 1; }), kEnd}, {IsBroke, kEnd}}},
      {5,
       "查看属性1",
       Unless([] { return HasRaisedGem() || Found() != 1 || FirstFoundQuality() <= 2; }),
       AtFirst("FindGem/lisview"),
       {{Shown("FindGemInfoBox"), kEnd}}},
      {6,
       "拾取1",
       Unless([] { return HasRaisedGem() || Found() == 0 || FirstFoundQuality() <= 2; }),
       At("FindGemInfoBox/拾取"),
       {{Gone("FindGemInfoBox"), kEnd}}},
      {7,
       "寻找到2颗绿色品质宝石",
       Unless(HasGemsToSpare),
       AtFirst("FindGem/寻宝区"),
       {{When([] { return Found() >= 2; }), kEnd}, {IsBroke, kEnd}}},
      {8, "溶解2颗绿色宝石", dissolve, At("FindGem/全部溶解"), {{When([] { return Found() == 0; }), kEnd}}},
      {10,
       "前往怪兽宝石",
       Unless(step == kRaising ? +[] { return !GemToRaise(); } : +[] { return !HasIdleGem(); }),
       At("FindGem/装配宝石"),
       {{Shown("PetInfo"), step == kRaising ? 9 : 11}}},
      {9,
       "选中空闲宝石",
       Unless(HasRaisedGem),
       In(Shown("PetInfo"), RowOfGemToRaise),
       {{Shown("GemInfoBox"), 13}}},
      {13, "升级宝石", Unless(HasRaisedGem), At("GemInfoBox/升"), {{When(HasRaisedGem), 14}}},
      {14, "升级宝石关闭", {}, At("GemInfoBox/关"), {{Gone("GemInfoBox"), kEnd}}},
      {16,
       "关闭怪兽信息",
       {},
       At("PetInfo/右边/UI_按钮_关闭2"),
       {{VillageShown(), kEnd}, {Gone("PetInfo"), 17}}},
      {17, "关闭宝石奇遇", {}, At("FindGem/UI_按钮_关闭2"), {{Gone("FindGem"), kEnd}}},
      {50, "结束本教学", {}, {}, {{Always(), kEnd}}},
  };
  AddDrag(
      states, 11,
      {"PetInfo", RowOfFirstGem, FirstRow("PetInfo/怪兽宝石列表"), Control("PetInfo/怪兽宝石列表"), hasGem},
      50);
  // A step outside 0 to 9 begins at state 0 instead of reading past the table.
  auto action = New<GuideTaskAction>(std::move(states), step >= 0 && step < 10 ? kFirst[step] : 0);
  // The seeker's price takes long to save.
  if (step == kFinding) action->canFollow = [] { return HasFirstGem() || CanPayHunter(); };
  if (step == kFindingMore) action->canFollow = [] { return HasGemsToSpare() || CanPayHunter(); };
  // With nothing idle, or a gem raised already, there is nothing to wait for. Otherwise the lesson
  // waits until the crystals suffice for some idle gem.
  if (step == kRaising) action->canFollow = [] { return !HasIdleGem() || HasRaisedGem() || GemToRaise(); };
  if (step == kDissolving) {
    // Clears the flag on all gem screens, since the step may be removed before its last state is
    // reached.
    action->removed = [] {
      for (auto* screen : TaskUtil::GetAll<FindGem>()) screen->is教学 = false;
    };
  }
  return action;
}

}  // namespace game
