// The commands of buildings, and which of them each function building has.
//
// A feature whose screen does not exist yet, or that the player has not unlocked, says so.
#pragma once

#include <vector>

#include "village/menu/pop_menu_button.h"

namespace game {

Ref<PopMenuButton> PopMenuButton_JiasuBuilding();    // ends a construction or upgrade
Ref<PopMenuButton> PopMenuButton_JiasuPlant();       // ripens a crop
Ref<PopMenuButton> PopMenuButton_ChaoXueShouQian();  // collects gold
Ref<PopMenuButton> PopMenuButton_ChaoXueSheZhi();    // who lives there
Ref<PopMenuButton> PopMenuButton_BuildingInfo();
Ref<PopMenuButton> PopMenuButton_ShengJi();             // upgrades
Ref<PopMenuButton> PopMenuButton_ChanChu();             // tears down
Ref<PopMenuButton> PopMenuButton_ChanChuQiTaJianZhu();  // clears an obstacle
Ref<PopMenuButton> PopMenuButton_Bozhong();             // sows
Ref<PopMenuButton> PopMenuButton_BozhongFast();
Ref<PopMenuButton> PopMenuButton_BozhongAll();
Ref<PopMenuButton> PopMenuButton_CatchLine();   // a whole row of fences
Ref<PopMenuButton> PopMenuButton_RotateLine();  // turns that row

// While a building is edited.
Ref<PopMenuButton> PopMenuButton_BianJi();
Ref<PopMenuButton> PopMenuButton_QueDingXinJian();
Ref<PopMenuButton> PopMenuButton_QuXiaoXinJian();
Ref<PopMenuButton> PopMenuButton_QueDingShengji();
Ref<PopMenuButton> PopMenuButton_QuXiaoShengji();
Ref<PopMenuButton> PopMenuButton_QueDingYiDong();
Ref<PopMenuButton> PopMenuButton_QuXiaoYiDong();

// The commands that open the features of a function building.
std::vector<Ref<PopMenuButton>> FunctionButtons(int bId, bool isUpgrading = false);

}  // namespace game
