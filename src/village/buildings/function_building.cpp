/*
 * Gives buildings that lead elsewhere their menu. At home a tap takes the usual way of a working
 * building and ends in MenuButtons; on a visit it is handled here alone.
 */
#include "village/buildings/function_building.h"

#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Admin, "BuildingLogic_Admin")

void BuildingLogic_Admin::CheckWork() {
  if (_GetPopMenuLookAtMe()) PopMenu::instance->SetText(LevelLine());
}

// A visitor gets a menu only while it is being upgraded, and without the commands that would cost him.
void BuildingLogic_Admin::MyOnPointerClick() {
  if (FarmWorldView::IsMyHome()) return WorkingBuilding::MyOnPointerClick();
  if (curState == Base_STATE_升级时间槽 && !_GetPopMenuLookAtMe()) {
    Select();
    _OnMouseUp_PopMenu({PopMenuButton_BuildingInfo()}, true, false);
  }
  // Tested apart from the menu above, so a visitor's tap can open this screen during an upgrade
  // too.
  if (buildingInfo->bId == Building_兽神殿 && buildingInfo->bLevel > 0)
    OpenScreen("WorshipInFriendsHomeForm");
}

BuildingLogic::Buttons BuildingLogic_Admin::MenuButtons() const {
  Buttons buttons = FunctionButtons(buildingInfo->bId);
  // The information button is offered only when the seed has a description to show.
  if (!buildingInfo->GetSeed()->bDesc.IsEmpty()) buttons.push_back(PopMenuButton_BuildingInfo());
  return WithUpgrade(std::move(buttons));
}

}  // namespace game
