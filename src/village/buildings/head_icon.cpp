/*
 * Puts a tappable icon over a building. Show makes the panel, hands it the building and the
 * button, and places it. LateFrame then keeps it in place through RefreshPos, which removes it
 * once the building is gone. A tap runs the button's callback, unless a building is being moved,
 * created or upgraded.
 */
#include "village/buildings/head_icon.h"

#include "engine/draw/image.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/editing/create.h"
#include "village/editing/level_up.h"
#include "village/editing/move.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(HeadIcon, "HeadIcon")

Node* HeadIcon::Show(Node* building, Ref<HeadIconButton> button) {
  FarmWorldView& view = *FarmWorldView::instance;
  view.need排序建筑 = true;
  Node* panel = UIManager::AddUI("Village/HeadIcon", UIManager::PopHideViewType::缩放变换小变大, 0.6f);
  if (!panel) return nullptr;
  panel->SetParent(view.trsBuildingUp.Get());
  panel->SetName(building->Name());
  auto* head = panel->Get<HeadIcon>();
  head->activatedBuilding = building;
  const char* sprite = button->GetIconSpriteName();
  // The name is both the file and the sprite in it: "129" gives UI/MainUI/129.png.129.
  head->icon->SetPicture(Res2::Load<Sprite>(Concat("UI/MainUI/", sprite, ".png.", sprite)));
  // Comes after the sprite name is read, since the move leaves `button` empty.
  head->dataSource = std::move(button);
  head->RefreshPos();
  return panel;
}

// Above the middle of the ground, as high as the building.
void HeadIcon::RefreshPos() {
  if (!activatedBuilding) return Owner().Destroy();
  Vec2 size = activatedBuilding->Get<BuildingLogic>()->buildingInfo->GetSize();
  // A size.x of 3 puts it 34 above the building's position.
  Owner().SetPosition(activatedBuilding->Position() + Vec2{0, size.x * 8 + 10});
}

void HeadIcon::Callback_Clicked() {
  if (Effect_BuildingMove::GetMover() || Effect_BuildingCreate::GetCreator() ||
      Effect_BuildingLvUp::GetLevelup())
    return;
  // Set before the callback runs, so that the callback can tell which building was tapped.
  FarmWorldView::clickBuilding = activatedBuilding;
  dataSource->callback();
}

}  // namespace game
