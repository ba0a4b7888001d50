#include "village/buildings/function_building.h"

#include "data/seeds/buildings.h"
#include "village/menu/commands.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(BuildingLogic_Admin, "BuildingLogic_Admin")

void BuildingLogic_Admin::CheckWork() {
  if (_GetPopMenuLookAtMe()) PopMenu::instance->SetText(LevelLine());
}

void BuildingLogic_Admin::TapAtWork() {
  Buttons buttons = FunctionButtons(buildingInfo->bId);
  if (!buildingInfo->GetSeed()->bDesc.IsEmpty()) buttons.push_back(PopMenuButton_BuildingInfo());
  _OnMouseUp_PopMenu(WithUpgrade(std::move(buttons)), false, true);
  TryToBianji();
}

}  // namespace game
