/*
 * Opens a box with one pet and reports the player's decision through callbacks. Show creates the
 * panel and hands everything to SetData, which stores it and draws the pet. Choosing calls
 * onSelected and then Close, so onClosed follows a choice as well as a plain close.
 */
#include "pets/screen/pet_box.h"

#include "data/player/pet.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(PetInfoBox, "PetInfoBox")

PetInfoBox* PetInfoBox::Show(const Ref<TD_Pet>& pet, Chosen selected, std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/PetInfo/PetInfoBox", UIManager::PopHideViewType::Alpha变换, 0.2f);
  auto* box = panel->Get<PetInfoBox>();
  box->SetData(pet, std::move(selected), std::move(closed));
  return box;
}

void PetInfoBox::SetData(const Ref<TD_Pet>& shown, Chosen selected, std::function<void()> closed) {
  pet = shown;
  onSelected = std::move(selected);
  onClosed = std::move(closed);
  Refresh();
}

void PetInfoBox::Refresh() {
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
}

void PetInfoBox::Button_选择_Clicked() {
  if (onSelected) onSelected(pet);
  Close();
}

void PetInfoBox::Close() {
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换, 0.2f);
}

}  // namespace game
