// Building, clearing, farming.
#include "core/main_data.h"
#include "data/player/building_manager.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "shop/window/building_view.h"
#include "village/buildings/crop_list.h"
#include "village/buildings/farm.h"
#include "village/buildings/obstacle.h"
#include "village/buildings/pet_info_manager.h"
#include "village/forms/habitat_options.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

Ref<TD_Building> First(int bId) {
  return BuildingManager::GetOwnFirstByBid(bId);
}

// Null when the player owns no such building, when the village is not there, or when it has no
// view of the building. The tests below call it anew each time instead of holding on to a view
// that may go away.
BuildingLogic* ViewOf(int bId) {
  Ref<TD_Building> building = First(bId);
  FarmWorldView* village = FarmWorldView::instance.Get();
  return building && village ? village->getBuildingItembyMybid(building->mybId) : nullptr;
}

GuideTest Stands(int bId) {
  return [=](GuideTaskAction_Form&) { return ViewOf(bId) != nullptr; };
}
GuideTest Confirmed(int bId) {
  return [=](GuideTaskAction_Form&) {
    return TaskUtil::IsVillageShown() && ViewOf(bId) && First(bId)->IsConfirm();
  };
}
// A missing building, or one that is no farm, gives false just like a field in another state. Mind
// this where the test is negated.
GuideTest FieldIs(int bId, int state) {
  return [=](GuideTaskAction_Form&) {
    auto* field = dynamic_cast<BuildingLogic_Farm*>(ViewOf(bId));
    return TaskUtil::IsVillageShown() && field && field->curSubState == state;
  };
}
// Others of its kind may have taken all places, and nests are sold only to players with somebody for them.
bool IsForSale(const SD_Building& seed) {
  // A totalNum below 1 sets no limit; with 3, a player who owns 2 still has a place and one who
  // owns 3 has none.
  int most = BuildingManager::GetRule(seed.bType)->totalNum;
  bool hasPlace = most < 1 || BuildingManager::GetOwnCount(seed.bType) < most;
  // A locked building still counts as for sale below its level, for it may yet open. With
  // seed.level 5, a player of level 4 makes GuideTaskAction_Build wait; at 5, if it is still
  // locked, the step starts and ends at once.
  return hasPlace && (!seed.IsLock() || MainData::role->level < seed.level);
}
// A row is brought into view when its list opens. Whoever is free may then scroll as he likes.
bool IsListGuided(const GuideTaskAction_Form& form) {
  return form.timer == 0 || !form.IsFree();
}
GuideTest Not(GuideTest test) {
  return [=](GuideTaskAction_Form& form) { return !test(form); };
}
// A window hides menus and fields, too.
GuideTest AtHome(GuideTest test) {
  return [=](GuideTaskAction_Form& form) { return TaskUtil::IsVillageShown() && test(form); };
}

}  // namespace

GuideStep GuideTaskAction_FindBuilding(int buildingType) {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", Focus(buildingType), {}, {{Opening(), 1}}},
      ChooseBuilding(1, buildingType, kEnd),
  });
}

// `button` is kept as a bare pointer and so must outlive the step, as a literal does.
GuideStep GuideTaskAction_Guide(const char* button, int timer) {
  GuideWork at = AtMenu(button);
  GuideTest isThere = [=](GuideTaskAction_Form& form) {
    return MenuOpen()(form) && PopMenu::instance->trsButtonGroup->Find(button);
  };
  // The timer counts from the start of state 0, and a menu that opens late still holds the step
  // back: with `timer` 50, fifty fixed steps must have passed and the button must be there.
  auto isTime = [=](GuideTaskAction_Form& form) { return form.timer >= timer && isThere(form); };
  return New<GuideTaskAction>(GuideStates{
      {0, "初始化", {}, {}, {{isTime, 1}}},
      {1, "指向", {}, at, {{Not(isThere), kEnd}}},
  });
}

// --- building ---

GuideStep GuideTaskAction_Build(int buildingType, int gridX, int gridY) {
  auto seed = [=] { return MainData::sd_allseeds()->buidings_map().Get(buildingType); };
  auto begin = [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> building = First(buildingType);
    if (!building && !IsForSale(*seed())) return form.Go(kEnd);
    form.LookAt(building ? building->GetGPos() : Vec2{float(gridX), float(gridY)});
  };
  auto atTile = In(Shown("ShopUI"), [=] { return ShopBuildingView::GetTableItemTrans(buildingType); });
  // The inner function captures by reference, so the work made from it must run at once, as it
  // does here, and not be stored like atTile.
  auto atRow = [=](GuideTaskAction_Form& form) {
    In(Shown("ShopUI"), [&] {
      auto* list = TaskUtil::GetUIByNameInChild<ShopBuildingView>("ShopUI/建筑相关区");
      return list ? list->GetBuildingTrans(buildingType, IsListGuided(form)) : nullptr;
    })(form);
  };
  // Exits name a state by its number, not by its place, so the gap after 2 does no harm. In state
  // 5 the standing building is tested first; a menu closed without one means that the player
  // backed out, and state 0 starts over.
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Stands(buildingType), kEnd}, {Opening(), 1}}},
      {1, "打开商城", {}, At("MenuView/建筑"), {{Shown("ShopUI"), 2}}},
      {2, "打开建筑列表", {}, atTile, {{Shown("ShopUI/建筑相关区"), 4}}},
      {4, "选中建筑项", {}, atRow, {{MenuOf(buildingType), 5}}},
      {5,
       "放下建筑",
       {},
       AtMenu("qdxj确定新建"),
       {{Stands(buildingType), kEnd}, {AtHome(Gone("PopMenu")), 0}}},
  });
  // Ready also means that there is nothing left to wait for: an owned or unsellable building lets
  // the step begin, and state 0 ends it. Otherwise, unless isStore is set, a price of 500 keeps a
  // player with 400 gold waiting.
  step->isReady = [=] {
    if (First(buildingType)) return true;
    // The monster that it is for may come with the answer that the player waits for.
    if (!IsForSale(*seed())) return !TaskUtil::GetUIActive("WaittingUI");
    return !seed()->IsLock() && (seed()->isStore || MainData::role->money >= seed()->price);
  };
  return step;
}

GuideStep GuideTaskAction_BuildOver(int buildingType) {
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", Focus(buildingType), {}, {{Opening(), 1}}},
      {1, "选中建筑", {}, AtBuilding(buildingType), {{Confirmed(buildingType), kEnd}}},
  });
}

GuideStep GuideTaskAction_BuildFast(int buildingType) {
  auto begin = [=](GuideTaskAction_Form& form) {
    // Focus shuts only another building's menu. This one's is hidden here too, so that state 1
    // asks for a new tap.
    PopMenu::Hide(false);
    Focus(buildingType)(form);
  };
  GuideState choose = ChooseBuilding(1, buildingType, 2);
  // In front of the other exits, so that a building that gets finished meanwhile ends the step
  // even if its menu is open as well.
  choose.exits.insert(choose.exits.begin(), {Confirmed(buildingType), kEnd});
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      choose,
      {2,
       "点击加速按钮",
       {},
       AtMenu("jsxj加速修建"),
       {{Confirmed(buildingType), kEnd}, {Shown("MessageBox"), 3}}},
      {3, "付费确认", {}, At("MessageBox/b_y"), {{Gone("MessageBox"), kEnd}}},
  });
  // Runs also when the lesson is put off, so the menu does not outlive the mask.
  step->removed = [] { PopMenu::Hide(false); };
  return step;
}

GuideStep GuideTaskAction_RemoveObstacle(int gridX, int gridY) {
  auto obstacle = [=]() -> BuildingLogic_Obstacle* {
    FarmWorldView* village = FarmWorldView::instance.Get();
    BuildingLogic* found = village ? village->getBuildingItembyGpos(gridX, gridY, false) : nullptr;
    return dynamic_cast<BuildingLogic_Obstacle*>(found);
  };
  // Goes by the player's data, not by the view, so it can answer before the village is shown. A
  // cell without an obstacle counts as payable: the step starts and begin ends it.
  auto canPay = [=] {
    for (auto [id, tree] : MainData::role->mybuildings) {
      Ref<SD_Building> seed = tree->GetSeed();
      bool isThere = seed && seed->bType == Building_Type_障碍物 && tree->IsConfirm() &&
                     tree->GetGPos() == Vec2{float(gridX), float(gridY)};
      if (isThere && seed->price > MainData::role->money) return false;
    }
    return true;
  };
  // The tree before may have cost the last gold. A player who clears others knows how.
  auto begin = [=](GuideTaskAction_Form& form) {
    auto* found = obstacle();
    bool canClear = found && found->curSubState == 0 && canPay() && !BuildingLogic_Obstacle::IsLimitReached();
    if (!canClear) return form.Go(kEnd);
    form.LookAt({float(gridX), float(gridY)});
  };
  auto isAsked = [=](GuideTaskAction_Form& form) {
    return MenuOpen()(form) && obstacle() && PopMenu::isPopmenuCatchMe(&obstacle()->Owner());
  };
  auto isForeign = [=](GuideTaskAction_Form& form) {
    return !form.IsFree() && MenuOpen()(form) && !isAsked(form);
  };
  // What stands in front of the tree is lit, too. Its menu would offer to tear it down.
  auto at = [=](GuideTaskAction_Form& form) {
    if (isForeign(form)) PopMenu::Hide(false);
    In(VillageShown(), [=] { return obstacle() ? obstacle()->Get教学点击块() : nullptr; })(form);
  };
  auto isCleared = [=](GuideTaskAction_Form&) { return !obstacle(); };
  // Whoever closed the menu is shown its button once more.
  auto isAskedAgain = [=](GuideTaskAction_Form& form) {
    return isAsked(form) && obstacle()->curSubState == 0;
  };
  // A closed menu does not tell whether the tree was cleared or the player changed his mind. State
  // 3 finds out: no obstacle ends the step, the reopened menu leads back to 2.
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      {1, "选中障碍物", {}, at, {{isAsked, 2}}},
      {2, "点击删除按钮", {}, AtMenu("ccqtjz铲除其他建筑"), {{isForeign, 1}, {AtHome(Gone("PopMenu")), 3}}},
      {3, "验收", {}, at, {{isCleared, kEnd}, {isAskedAgain, 2}}},
  });
  step->isReady = canPay;
  return step;
}

// --- habitats ---

GuideStep GuideTaskAction_Collect(int buildingType) {
  // The menu of an empty nest has no such button.
  auto begin = [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> home = First(buildingType);
    bool isEmpty = home && PetInfoManager::Workers(*home).Count() == 0;
    isEmpty ? form.Go(kEnd) : Focus(buildingType)(form);
  };
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      ChooseBuilding(1, buildingType, 2),
      {2,
       "点击收钱按钮",
       {},
       AtMenu("cxsq巢穴收钱"),
       {{AtHome(Gone("PopMenu")), kEnd}, {OtherMenu(buildingType), 0}}},
  });
}

GuideStep GuideTaskAction_SetPet(int buildingType) {
  // There is nothing to show to a player who has a pet there already, or none left for it.
  auto begin = [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> home = First(buildingType);
    bool canMoveIn = false;
    // One pet that lives there ends the step at once; otherwise a single pet that can move in is
    // enough. Without a home none can, and the step ends, too.
    for (auto [id, pet] : MainData::role->mypets) {
      if (home && pet->mybId == home->mybId) return form.Go(kEnd);
      canMoveIn |= home && HabitatOptionForm::CanMoveIn(*pet, *home);
    }
    canMoveIn ? Focus(buildingType)(form) : form.Go(kEnd);
  };
  auto lives = [](GuideTaskAction_Form&) {
    auto* form = TaskUtil::GetUIByNameInChild<HabitatOptionForm>("HabitatOptionForm");
    return form && form->HabitatPetNum() > 0;
  };
  GuideStates states{
      {0, "等待Shower消失", begin, {}, {{Opening(false), 1}}},
      ChooseBuilding(1, buildingType, 2),
      {2, "选中设置", {}, AtMenu("cxsz巢穴设置"), {{Shown("HabitatOptionForm"), 3}}},
      {5, "关闭", {}, At("HabitatOptionForm/回"), {{Gone("HabitatOptionForm"), kEnd}}},
  };
  AddDrag(states, 3,
          {"HabitatOptionForm", FirstRow("HabitatOptionForm/gridView"),
           Control("HabitatOptionForm/customAreaView"), Control("HabitatOptionForm/家"), lives},
          5);
  auto step = New<GuideTaskAction>(std::move(states));
  step->isReady = [=] {
    Ref<TD_Building> home = First(buildingType);
    // Only the first construction, at level 0, is waited for. With finishDate 1000 the step is
    // held at server time 990 and ready at 1000; without a home it is ready, and begin ends it.
    bool isBeingBuilt = home && !home->IsConfirm() && home->bLevel == 0;
    return !isBeingBuilt || home->finishDate <= MainData::ServerTimeInt();
  };
  return step;
}

// --- fields ---

GuideStep GuideTaskAction_Plant(int buildingType, int cropType) {
  auto begin = [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> field = First(buildingType);
    field && field->inputcId > 0 ? form.Go(kEnd) : Focus(buildingType)(form);
  };
  auto atCrop = [=](GuideTaskAction_Form& form) {
    In(Shown("CropView"), [&] {
      auto* list = TaskUtil::GetUIByNameInChild<CropListView>("CropView");
      return list ? list->GetCropTrans(cropType, IsListGuided(form)) : nullptr;
    })(form);
  };
  auto isSown = [=](GuideTaskAction_Form&) {
    auto* field = dynamic_cast<BuildingLogic_Farm*>(ViewOf(buildingType));
    return TaskUtil::IsVillageShown() && field &&
           field->curSubState != BuildingLogic_Farm::Farm_STATE_等待播种;
  };
  GuideState choose = ChooseBuilding(1, buildingType, 2);
  // A field that is sown by now needs no menu, so this is tested before the menu's exits.
  choose.exits.insert(choose.exits.begin(), {isSown, kEnd});
  // In state 2 CropView comes first: should the menu give way to the list, the last exit must not
  // send the player back to 0. State 3 ends when the list closes, whether or not anything was
  // sown.
  auto step = New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      choose,
      {2,
       "点击播种",
       {},
       AtMenu("bz播种"),
       {{Shown("CropView"), 3}, {OtherMenu(buildingType), 0}, {AtHome(Gone("PopMenu")), 0}}},
      {3, "选择种子", {}, atCrop, {{AtHome(Gone("CropView")), kEnd}}},
  });
  step->isReady = [=] {
    Ref<TD_Building> field = First(buildingType);
    // The price matters only for an empty field. A crop at 50 gold holds back a player with 30; a
    // field already sown, or none at all, lets the step begin and end.
    bool isEmpty = field && field->inputcId < 1;
    return !isEmpty || MainData::sd_allseeds()->crops_map().Get(cropType)->price <= MainData::role->money;
  };
  return step;
}

// The step ends as soon as the field is seen to be anything but ripe, which also covers a missing
// field. AtHome keeps a field hidden by a window from passing for harvested.
GuideStep GuideTaskAction_PlantOver(int buildingType) {
  auto isRipe = FieldIs(buildingType, BuildingLogic_Farm::Farm_STATE_可以收获了);
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", Focus(buildingType), {}, {{Opening(), 1}}},
      {1, "选中建筑", {}, AtBuilding(buildingType), {{AtHome(Not(isRipe)), kEnd}}},
  });
}

GuideStep GuideTaskAction_PlantFast(int buildingType) {
  auto begin = [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> field = First(buildingType);
    field && field->inputcId < 1 ? form.Go(kEnd) : Focus(buildingType)(form);
  };
  GuideState choose = ChooseBuilding(1, buildingType, 2);
  // Ripening while the player looks for the field ends the step before a menu asks him to pay.
  choose.exits.insert(choose.exits.begin(),
                      {FieldIs(buildingType, BuildingLogic_Farm::Farm_STATE_可以收获了), kEnd});
  return New<GuideTaskAction>(GuideStates{
      {0, "等待Shower消失", begin, {}, {{Opening(), 1}}},
      choose,
      {2, "点击加速按钮", {}, AtMenu("jszz加速种植"), {{Shown("MessageBox"), 3}}},
      {3, "付费确认", {}, At("MessageBox/b_y"), {{Gone("MessageBox"), kEnd}}},
  });
}

}  // namespace game
