/*
 * Runs the work of a finished building as a chain of numbered steps. A kind asks for a step by
 * writing nextSubState; MyUpdate moves it to curSubState, enters it and checks it. Outside the
 * business state, taps and head icons go to BuildingLogic instead.
 */
#include "village/buildings/working_building.h"

#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"

namespace game {

REGISTER(WorkingBuilding, "WorkingBuilding")

bool WorkingBuilding::initBuildingState() {
  if (BuildingLogic::initBuildingState()) {
    nextSubState = FirstWork();
    _KillHeadIcon();
  }
  return false;
}

void WorkingBuilding::MyUpdate() {
  BuildingLogic::MyUpdate();
  if (!IsBusinessState()) return;
  // A step that CheckWork asks for is entered in this same update. CheckWork must at some point
  // leave nextSubState at kNone, or the loop doesn't end.
  do {
    if (nextSubState != kNone) {
      // The request is cleared before EnterWork, so that EnterWork can ask for a further step
      // without losing it.
      curSubState = std::exchange(nextSubState, kNone);
      EnterWork();
    }
    if (menu_) menu_->SetButtons(MenuButtons());
    CheckWork();
  } while (nextSubState != kNone);
}

void WorkingBuilding::MyOnPointerClick() {
  if (!FarmWorldView::IsMyHome()) return;
  if (!IsBusinessState()) return BuildingLogic::MyOnPointerClick();
  if (_GetPopMenuLookAtMe()) return;
  Select();
  TapAtWork();
}

void WorkingBuilding::MakeHeadIcon() {
  if (!IsBusinessState()) return BuildingLogic::MakeHeadIcon();
  _KillHeadIcon();
  if (FarmWorldView::IsMyHome()) MakeWorkIcon();
}

void WorkingBuilding::OpenMenu() {
  _OnMouseUp_PopMenu(MenuButtons(), false, true);
  menu_ = PopMenu::instance;
  TryToBianji();
}

String WorkingBuilding::LevelLine() const {
  return GameUtil::GetBuildingLevel(buildingInfo);
}

void WorkingBuilding::ShowUpgradePrice(int gold) {
  // Having exactly the price is enough: 500 gold against 500 keeps the normal colour.
  bool isShort = MainData::role->money < gold;
  PopMenu& menu = *PopMenu::instance;
  menu.SetButtonNum(PopMenuButtonName::sj升级, GameUtil::BigNumberToString(gold), PopMneuButtonNumType::金币,
                    isShort ? menu.colorRed : menu.colorNormal);
}

BuildingLogic::Buttons WorkingBuilding::WithUpgrade(Buttons buttons) const {
  if (IsShowLvUp(*buildingInfo)) buttons.push_back(PopMenuButton_ShengJi());
  return buttons;
}

}  // namespace game
