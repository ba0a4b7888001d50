/*
 * Shows the door only at the player's own home while the trials are enabled, and opens the screen
 * that fits the player's progress. The state is checked again on every fixed step.
 */
#include "sky/world/sky_door.h"

#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "engine/tween/tween.h"
#include "sky/trials/door_world.h"
#include "sky/world/sky_world.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(SkyDoor, "SkyDoor")

void SkyDoor::Created() {
  trsContent->SetActive(false);
}

void SkyDoor::Started() {
  Ptr<Image> light = spriteLight;
  Tween(light.Get(), 0.5f)
      .Value([light] { return light->colour.a; }, [light](float alpha) { light->colour.a = alpha; }, 0.4f)
      .Easing(Ease::SineInOut)
      .PingPong()
      .Tag("SkyDoorAlphaPingpong")
      .Start();
}

void SkyDoor::RefreshDoor() {
  Ref<GD_Role> owner = FarmWorldView::curRole();
  bool show = owner && FarmWorldView::IsMyHome() && owner->Enable()->天界试炼()->Enabled();
  // Most steps end here, so the node is switched only on a change. The field starts false to match
  // the content that Created hides.
  if (show == show南天门) return;
  show南天门 = show;
  trsContent->SetActive(show);
}

void SkyDoor::Btn_Door() {
  if (!trsContent->IsActiveSelf() || !FarmWorldView::IsMyHome()) return;
  MainData::role->Is天界试炼Clean() ? SkyWorld::ShowAsync() : DoorWorld::ShowAsync();
}

}  // namespace game
