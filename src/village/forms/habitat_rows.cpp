// The pets of the habitat's window, and where they can be dropped.
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "data/seeds/pets.h"
#include "village/buildings/pet_info_manager.h"
#include "village/forms/habitat_options.h"
#include "village/forms/habitat_pets.h"

namespace game {

REGISTER(HabitatDropManager, "HabitatDropManager")
REGISTER(HabitatLeftPetItem, "HabitatLeftPetItem")
REGISTER(HabitatNewWaitWorkerListItem, "HabitatNewWaitWorkerListItem")

void HabitatDropManager::OnDrop(PointerEvent* event) {
  // Something other than a pet may be dropped: with no DragableUI, or data of another type, pet is
  // null and the event stays unused.
  auto* drag = DragableUI::DroppedBy(event);
  Ref<TD_Pet> pet = drag ? As<TD_Pet>(drag->data.Get()) : nullptr;
  if (!pet) return;
  bool works = form->工人.Contains(pet);
  // Only a drop on the other side moves the pet. On its own side nothing changes, yet the event is
  // used; it stays unused when 闲汉去场工作 refuses.
  if (works && !处理上场)
    form->工人下场休息(pet, true);
  else if (!works && 处理上场 && !form->闲汉去场工作(pet, true))
    return;
  event->used = true;
}

// --- at work ---

void HabitatLeftPetItem::Refresh() {
  constexpr float kInTheAir = 50;
  petShower->SetPetSeedId(data->pId, "move");
  petShower->Owner().SetPosition({0, petShower->isAir ? kInTheAir : 0});
  walk.Begin(Owner());
}

void HabitatLeftPetItem::FixedStep() {
  if (canMove && data) walk.Move(Owner(), petShower->Get<Figure>());
}

void HabitatLeftPetItem::Clicked() {
  form->habitatWorkingPetInfoForm->Show(data);
}

void HabitatLeftPetItem::OnBeginDrag() {
  // Stops the walk in FixedStep, which would otherwise go on moving the owner during the drag.
  canMove = false;
  Get<DragableUI>()->data = data;
}

// --- free ---

void HabitatNewWaitWorkerListItem::Refresh() {
  info->SetPet(data);
  const TD_Building& habitat = *form->building;
  bool helps = form->工人.Count() < habitat.getPetMaxNum();
  // With a free place any pet helps; in a full habitat it must beat at least one worker. Against
  // workers yielding 10 and 30, a pet yielding 20 shows the arrow, one yielding 10 doesn't.
  for (const Ref<TD_Pet>& worker : form->工人) helps |= worker->小时产量() < data->小时产量();
  obj_箭头->SetActive(helps);
}

void HabitatNewWaitWorkerListItem::Callback_ItemClicked() {
  if (!BanClicked) form->habitatFreePetInfoForm->Show(data);
}

void HabitatNewWaitWorkerListItem::OnBeginDrag() {
  Get<DragableUI>()->data = data;
  onDrag = true;
}

}  // namespace game
