/*
 * Shows a habitat beside a list of free pets that are put to work by dragging them to the left.
 * Init sets the shared instance, through which the dragged icons find the drag layer and the
 * habitat to fill. RefreshUI builds a row for each suitable pet, and the row makes the icon that
 * handles the drag. A drag that goes far enough sends a request, and its answer marks the pet as
 * working and refreshes the screen if it is still open.
 */
#include "village/forms/habitat_options_old.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pets.h"
#include "engine/input/input.h"
#include "engine/template/template.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/buildings/pet_info_manager.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(HabitatOptionViewOld, "HabitatOptionViewOld")
REGISTER(PetListItem, "PetListItem")
REGISTER(HabitatOptionViewPetOnUI, "HabitatOptionViewPetOnUI")
SCREEN(HabitatOptionViewOld, [](const Argument& building) {
  // An argument that is no habitat opens nothing.
  if (auto* habitat = As<BuildingLogic_Habitat>(building.AsObject()))
    HabitatOptionViewOld::Show(habitat->buildingInfo);
})

void HabitatOptionViewOld::Show(const Ref<TD_Building>& habitat) {
  Node* panel = UIManager::AddUI("UI/VillageUI/HabitatOptionView");
  if (!panel) return;
  UIManager::PopView(panel->Find("Left"), UIManager::PopHideViewType::左平移);
  UIManager::PopView(panel->Find("Right"), UIManager::PopHideViewType::右平移);
  panel->Get<HabitatOptionViewOld>()->Init(habitat);
}

void HabitatOptionViewOld::Init(const Ref<TD_Building>& habitat) {
  instance = this;
  buildingInfo = habitat;
  RefreshUI();
}

void HabitatOptionViewOld::CrateBuilding() {
  // Runs with each refresh, so the model before has to go first.
  if (trsBuilding) trsBuilding->DestroyNow();
  trsBuilding = BuildingLogic::CreateModel(*buildingInfo, Owner().Find("Left/Building"));
}

void HabitatOptionViewOld::RefreshUI() {
  CrateBuilding();
  Node& layout = trsBuildingLayout->Owner();
  while (layout.ChildCount() > 0) layout.Child(0)->DestroyNow();
  Ref<Template> seed = Res2::Load<Template>("UI/VillageUI/PetListItem.prefab");
  for (auto [id, pet] : MainData::role->mypets) {
    // Free here means a mybId of 0; the pet's family must also be the race the habitat takes.
    if (seed && pet->mybId == 0 && pet->Seed()->pFamilyId == buildingInfo->GetSeed()->petRace)
      seed->Copy(&layout)->Get<PetListItem>()->Init(pet);
  }
  // Only after all rows are in, since it lays them out.
  trsBuildingLayout->Reposition();
}

void HabitatOptionViewOld::Close() {
  FarmWorldView* view = FarmWorldView::instance.Get();
  // Looked up by id because the island view, or the habitat in it, may no longer be there. It is
  // told before the panel goes.
  auto* habitat =
      view ? As<BuildingLogic_Habitat>(view->getBuildingItembyMybid(buildingInfo->mybId)) : nullptr;
  if (habitat) habitat->Callback_BackFromOptionView();
  UIManager::RemoveUI(&Owner());
}

// --- the pets ---

void PetListItem::Init(const Ref<TD_Pet>& pet) {
  data = pet;
  while (trsPetRect->ChildCount() > 0) trsPetRect->Child(0)->DestroyNow();
  Ref<Template> seed = Res2::Load<Template>("UI/PetIcon/10124.prefab");  // the same for every pet
  if (!seed) return;
  Node* icon = seed->Copy(trsPetRect.Get());
  icon->SetName(Concat(pet->mypId));
  icon->Add<HabitatOptionViewPetOnUI>()->Setting(pet);
}

void HabitatOptionViewPetOnUI::Setting(const Ref<TD_Pet>& pet) {
  petInfo = pet;
  // The place to return to, as a drag hangs the icon under another node.
  trsBackupParent = Owner().Parent();
}

void HabitatOptionViewPetOnUI::OnBeginDrag(PointerEvent* event) {
  auto* row = Owner().GetAbove<PetListItem>();
  // Without the screen, a row above it or a row on the current page the drag is refused, and
  // OnDrag and OnEndDrag then do nothing.
  canDrag = HabitatOptionViewOld::instance && row && GridPageViewIII::IsItemInCurPage(&row->Owner());
  if (!canDrag) return;
  posOnMouseDown = event->PressWorld();
  // Keeps the icon from jumping to the finger: pressed at x 300 with the icon at 310, it stays 10
  // to the right all the way.
  offset = Owner().WorldPosition() - posOnMouseDown;
  Owner().SetParent(HabitatOptionViewOld::instance->trsOnDrag.Get(), Node::Keep::World);
}

void HabitatOptionViewPetOnUI::OnDrag(PointerEvent* event) {
  if (canDrag) Owner().SetWorldPosition(event->World() + offset);
}

void HabitatOptionViewPetOnUI::OnEndDrag(PointerEvent* event) {
  constexpr float kFar = 100;
  // Ends the drag and at the same time learns whether there was one.
  if (!std::exchange(canDrag, false)) return;
  // Pressed at x 500, the pet is sent when let go below 400. A cancelled touch sends nothing.
  if (!Input::WasPointerCancelled() && event->World().x < posOnMouseDown.x - kFar) SendToWork();
  // The icon goes back to its row in any case; a pet that was sent leaves the list with the
  // refresh after the answer.
  Owner().SetParent(trsBackupParent.Get());
  Owner().SetPosition({0, 0});
}

void HabitatOptionViewPetOnUI::SendToWork() {
  List<Ref<RE_Building>> around;
  // The request carries the entries of all these habitats together; ids that are not among the
  // player's buildings are passed over.
  for (int id : PetInfoManager::Get容纳同类型怪兽的巢穴(petInfo->pId)) {
    Ref<TD_Building> habitat = MainData::role->mybuildings.Get(id);
    if (!habitat) continue;
    Vec2 place = habitat->GetGPos();
    for (const auto& entry : Influmybuilding::getBuidMoveParam(*habitat, int(place.x), int(place.y)))
      around.Ensure().Add(entry);
  }
  // Noted by id now, because the screen may be closed before the answer comes.
  int home = HabitatOptionViewOld::instance->buildingInfo->mybId;
  Ask(New<UL_manorcp_pet2_movetobuild>(around, petInfo->mypId, home), [pet = petInfo, home] {
    // Set only with the answer, so until then the pet still counts as free.
    pet->mybId = home;
    if (auto* view = HabitatOptionViewOld::instance.Get()) view->RefreshUI();
  });
}

}  // namespace game
