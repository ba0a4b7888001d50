/*
 * Lets a pet become a parent, or stop being one, by a tap, a drag or a button in an info box. All
 * three ways end in the Breed object: taps go to BreedParent_Clicked, while drops and the button
 * call 父代上场 or 父代下场. A drag carries the row's TD_Pet in its DragableUI, and BreedDropManager reads
 * it back from the drop event. The info box also lists the offspring that the pet's species can
 * have.
 */
#include "pets/breeding/parents.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "pets/handbook/species_view.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(BreedParentListItem, "BreedParentListItem")
REGISTER(BreederListItem, "BreederListItem")
REGISTER(BreedDropManager, "BreedDropManager")
REGISTER(BreedChildItem, "BreedChildItem")
REGISTER(BreedParentInfoBox, "BreedParentInfoBox")
REGISTER(BreedChildListItem, "BreedChildListItem")

// --- candidates ---

void BreedParentListItem::Clicked() {
  if (!BanClicked && data) breed->BreedParent_Clicked(data);
}

void BreedParentListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data) return drag->Cancel();
  drag->data = data;
  // The dragged figure is a copy placed under the breed screen, so the row keeps its own. The copy
  // is made active in case the seed it comes from is hidden.
  Node* figure = shower2->Owner().Copy(&breed->Owner());
  figure->SetActive(true);
  figure->Get<PetShower2>()->SetPetSeedId(data->pId, "info");
  drag->SetOverride(figure);
  onDrag = true;
}

// --- chosen ones ---

void BreederListItem::Refresh() {
  petShower->SetPetSeedId(data->pId, "move");
}

void BreederListItem::FixedStep() {
  if (canMove && data) walk.Move(Owner(), petShower->sprite.Get());
}

void BreederListItem::Clicked() {
  if (!BanClicked && data) breed->BreedParent_Clicked(data);
}

void BreederListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  // An empty row cancels before canMove and onDrag are touched, so nothing is left for OnEndDrag
  // to undo.
  if (!data) return drag->Cancel();
  canMove = false;
  drag->data = data;
  onDrag = true;
}
void BreederListItem::OnEndDrag() {
  canMove = true;
  onDrag = false;
}

void BreedDropManager::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  Ref<TD_Pet> pet = drag ? As<TD_Pet>(drag->data.Get()) : nullptr;
  // With 处理上场 set, a pet that is already a parent is ignored; without it, a pet that is not one is
  // ignored. Such a drop leaves the event unused.
  if (!pet || breed->父母.Contains(pet) == 处理上场) return;
  if (处理上场) {
    // Taking a parent on can be refused, and then the drop does not count as used.
    event->used = breed->父代上场(pet);
  } else {
    breed->父代下场(pet);
    event->used = true;
  }
}

// --- what a parent can have ---

void BreedParentInfoBox::Show(Breed* owner, const Ref<TD_Pet>& shown) {
  Node* panel = UIManager::AddUI("UI/Breed/BreedParentInfoBox", UIManager::PopHideViewType::Alpha变换, 0.2f);
  if (panel) panel->Get<BreedParentInfoBox>()->SetData(owner, shown);
}

void BreedParentInfoBox::SetData(Breed* owner, const Ref<TD_Pet>& shown) {
  breed = owner;
  pet = shown;
  Refresh();
}

void BreedParentInfoBox::Refresh() {
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
  子代列表->SetDataSource(GetDataSource子代());
  子代列表->Refresh();
  选择->SetActive(!IsParent());
  换下->SetActive(IsParent());
}

List<Ref<BreedChildItem>> BreedParentInfoBox::GetDataSource子代() const {
  auto children = List<Ref<BreedChildItem>>::NewEmpty();
  for (int child : OffspringOf(*pet->Seed())) children.Add(New<BreedChildItem>(pet->pId, child));
  auto rarity = [](const Ref<BreedChildItem>& item) {
    Ref<SD_Pet> species = MainData::sd_allseeds()->pet_map().Get(item->petType);
    return species ? species->rare : 0;
  };
  // Rarity comes first and the species id settles ties, so species 7 and 9 of rarity 2 come in
  // that order, before species 3 of rarity 4. A species missing from the table counts as rarity 0.
  children.Sort([&](const auto& a, const auto& b) {
    return rarity(a) != rarity(b) ? rarity(a) < rarity(b) : a->petType < b->petType;
  });
  return children;
}

void BreedParentInfoBox::Button_选择_Clicked() {
  // The state is asked again at the tap, so the one handler serves both 选择 and 换下.
  if (IsParent())
    breed->父代下场(pet);
  else if (breed)
    breed->父代上场(pet);
  Close();
}

void BreedParentInfoBox::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

void BreedChildListItem::Refresh() {
  bool isKnown = MainData::role->是否已经激活后代(data->parentType, data->petType);
  图标->SetActive(isKnown);
  问号->SetActive(!isKnown);
  名字->SetActive(isKnown);
  if (!isKnown) return;
  // PetInfoUI draws from a pet, so one is made up with nothing but its species set. It is not
  // added to the player's pets.
  auto example = New<TD_Pet>();
  example->pId = data->petType;
  petInfoUI->SetPet(example);
}

}  // namespace game
