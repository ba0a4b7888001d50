// The treasure pavilion on the island: it glows, and its menu tells when the next journey may begin.
#include "core/lng.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "treasure/manager.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/glowing.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

// LateFrame leaves the button alone while no journey is left or a local save can be resumed.
// Otherwise it writes the caption anew each time, which keeps the countdown moving.
class CustomTreasureMap : public CustomMagicSpace {
  TYPE(CustomTreasureMap, CustomMagicSpace)
  void LateFrame() override;
};

REGISTER(CustomTreasureMap, "CustomTreasureMap")

void CustomTreasureMap::LateFrame() {
  auto* building = Get<BuildingLogic>();
  if (!building || !building->buildingInfo->IsConfirm() || !building->_GetPopMenuLookAtMe()) return;
  const DataManager_TreasureMap& game = *DataManager_TreasureMap::instance();
  if (game.Get剩余次数() < 1 || game.is本地存档可用()) return;
  PopMenu& menu = *PopMenu::instance;
  int left = game.Get冷确倒计时();
  String text = Lng::GetText("Popmenu.探险");
  // With 90 seconds left the button shows that time in the menu's red; at 0 or less it shows the
  // plain caption.
  if (left > 0)
    text = Concat("<color=#", GameUtil::ToHex(menu.colorRed), ">", TimeUtil::GetTimeText_HHMMSS(left),
                  "</color>");
  menu.SetButtonText(PopMenuButtonName::cbt藏宝图, text);
}

}  // namespace
}  // namespace game
