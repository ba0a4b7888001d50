/*
 * Adds two small extras to buildings: a light that pulses, and a countdown in the open menu.
 * Neither changes the building's own state.
 */
#include "village/buildings/glowing.h"

#include "core/main_data.h"
#include "core/time_util.h"
#include "data/player/catching.h"
#include "data/player/role.h"
#include "engine/tween/tween.h"
#include "village/buildings/building_logic.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(CustomMagicSpace, "CustomMagicSpace")
REGISTER(CustomWayPoint, "CustomWayPoint")

void CustomMagicSpace::Started() {
  if (!effect) return;
  // The alpha swings between its starting value and 0.4, half a second each way.
  Tween(effect.Get(), 0.5f)
      .Value([this] { return effect->colour.a; }, [this](float alpha) { effect->colour.a = alpha; }, 0.4f)
      .Easing(Ease::SineInOut)
      .PingPong()
      .Tag("MagicSpaceAlphaPingpong")
      .Start();
}

void CustomWayPoint::LateFrame() {
  const Ref<TD_Catch>& radar = MainData::role->myCatch;
  auto* building = Get<BuildingLogic>();
  // The menu is shared by all buildings, so it is written to only while it is open for this one.
  if (!radar || !building || !building->buildingInfo->IsConfirm() || !building->_GetPopMenuLookAtMe()) return;
  int left = radar->cdEndTime - MainData::ServerTimeInt();
  // Once the time is up nothing is written, and whatever text the menu has stays.
  if (left > 0) PopMenu::instance->SetText(TimeUtil::GetTimeText_HHMMSS(left));
}

}  // namespace game
