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

namespace game {
namespace {

// On which the ring lies.
Ref<TD_Gem> FirstIdleGem() {
  List<Ref<TD_Gem>> idle = PetInfoPage_Gem::IdleGems();
  return idle.Count() > 0 ? idle[0] : nullptr;
}
// The highest: the player may raise another one than the first.
int IdleLevel() {
  int highest = 0;
  for (const Ref<TD_Gem>& gem : MainData::role->空闲宝石()) highest = std::max(highest, gem->gLevel);
  return highest;
}
int Found() {
  return MainData::role->myGemFind ? MainData::role->myGemFind->FindGemCount() : 0;
}
int FirstFoundQuality() {
  if (Found() == 0) return 0;
  Ref<SD_GemItem> seed =
      MainData::sd_allseeds()->gem_map().Get(MainData::role->myGemFind->GetFindGemTypes()[0]);
  return seed ? seed->Quality : 0;
}
bool CanRaiseIdleGem() {
  Ref<TD_Gem> gem = FirstIdleGem();
  return gem && MainData::role->myGemFind && MainData::role->myGemFind->exp >= gem->升级经验值();
}

bool HasFirstGem() {
  return FirstIdleGem() || (Found() == 1 && FirstFoundQuality() == 3);
}
bool HasGemsToSpare() {
  return CanRaiseIdleGem() || IdleLevel() > 1 || Found() > 1;
}

bool CanPayHunter() {
  return MainData::role->money >= FindGemRecord::GetNpcCost(0);
}
// Gold that was promised may still be on its way.
bool IsBroke(GuideTaskAction_Form& form) {
  constexpr int kPatience = 150;
  return form.timer > kPatience && !CanPayHunter();
}

// The lesson is over when it has been learnt already.
GuideWork Unless(bool (*isLearnt)()) {
  return [=](GuideTaskAction_Form& form) {
    if (isLearnt()) form.Go(kEnd);
  };
}
GuideTest When(bool (*test)()) {
  return [=](GuideTaskAction_Form&) { return test(); };
}
GuideWork AtFirst(std::string list) {
  return In(Shown(list.substr(0, list.find('/'))), FirstRow(list));
}

}  // namespace

GuideStep GuideTaskAction_LieMing(int step) {
  constexpr int kFirst[] = {0, 3, 5, 6, 7, 8, 50, 10, 10, 16};  // state, by step
  GuideWork open = [](GuideTaskAction_Form& form) {
    Shown("FindGem")(form) || Shown("PetInfo")(form) ? form.Go(kEnd) : Focus(Building_宝石奇遇)(form);
  };
  auto hasGem = [](GuideTaskAction_Form&) {
    auto* page = TaskUtil::GetUIByNameInChild<PetInfoPage_Gem>("PetInfo");
    return page && page->pet && page->pet->宝石().Count() > 0;
  };
  auto teach = [](bool isTaught) {
    if (auto* screen = TaskUtil::GetUIByNameInChild<FindGem>("FindGem")) screen->is教学 = isTaught;
  };
  GuideWork dissolve = [=](GuideTaskAction_Form& form) {
    IdleLevel() > 1 || Found() < 2 ? form.Go(kEnd) : teach(true);
  };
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
       Unless([] { return IdleLevel() > 1 || Found() != 1 || FirstFoundQuality() <= 2; }),
       AtFirst("FindGem/lisview"),
       {{Shown("FindGemInfoBox"), kEnd}}},
      {6,
       "拾取1",
       Unless([] { return IdleLevel() > 1 || Found() == 0 || FirstFoundQuality() <= 2; }),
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
       Unless([] { return !FirstIdleGem(); }),
       At("FindGem/装配宝石"),
       {{Shown("PetInfo"), step == 7 ? 9 : 11}}},
      {9,
       "选中空闲宝石",
       Unless([] { return IdleLevel() > 1; }),
       AtFirst("PetInfo/宝石列表"),
       {{Shown("GemInfoBox"), 13}}},
      {13,
       "升级宝石",
       Unless([] { return IdleLevel() > 1; }),
       At("GemInfoBox/升"),
       {{When([] { return IdleLevel() >= 2; }), 14}}},
      {14, "升级宝石关闭", {}, At("GemInfoBox/关"), {{Gone("GemInfoBox"), kEnd}}},
      {16,
       "关闭怪兽信息",
       {},
       At("PetInfo/右边/UI_按钮_关闭2"),
       {{VillageShown(), kEnd}, {Gone("PetInfo"), 17}}},
      {17, "关闭宝石奇遇", {}, At("FindGem/UI_按钮_关闭2"), {{Gone("FindGem"), kEnd}}},
      {50, "结束本教学", {}, {}, {{Always(), kEnd}}},
  };
  AddDrag(states, 11,
          {"PetInfo", FirstRow("PetInfo/宝石列表"), FirstRow("PetInfo/怪兽宝石列表"),
           Control("PetInfo/怪兽宝石列表"), hasGem},
          50);
  auto action = New<GuideTaskAction>(std::move(states), step >= 0 && step < 10 ? kFirst[step] : 0);
  constexpr int kFinding = 1, kFindingMore = 4, kDissolving = 5, kRaising = 7;
  if (step == kFinding) action->isReady = [] { return HasFirstGem() || CanPayHunter(); };
  if (step == kFindingMore) action->isReady = [] { return HasGemsToSpare() || CanPayHunter(); };
  if (step == kRaising)
    action->isReady = [] { return !FirstIdleGem() || IdleLevel() > 1 || CanRaiseIdleGem(); };
  if (step == kDissolving) action->removed = [=] { teach(false); };
  return action;
}

}  // namespace game
