/*
 * Shows one pet on a card of the habitat's window and passes the buttons on to the main form,
 * which sends pets to work or rest. Show stores the pet and brings up its card; Refresh then fills
 * both panels, and runs again when the card is enabled with a pet set.
 */
#include "village/forms/habitat_pets.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/open_pet_info.h"

namespace game {

REGISTER(HabitatPetForm, "HabitatPetForm")
REGISTER(HabitatFreePetInfoForm, "HabitatFreePetInfoForm")
REGISTER(HabitatWorkingPetInfoForm, "HabitatWorkingPetInfoForm")

void HabitatPetForm::Show(const Ref<TD_Pet>& pet) {
  data = pet;
  mainForm->ShowCard(Owner());
  Refresh();
}

// Back from the pet's own screen, where it may have grown, or gone.
void HabitatPetForm::Refresh() {
  // Looked up again by mypId, as the stored record may be out of date. A pet that has gone gives
  // null, and the card closes before the panels read it.
  data = MainData::role->mypets.Get(data->mypId);
  if (!data) return Owner().SetActive(false);
  petInfoUI->SetPet(data);
  petFightInfoUI->SetData(data);
}

void HabitatPetForm::Hide() {
  if (Owner().IsActiveSelf()) UIManager::HideView(&Owner(), UIManager::PopHideViewType::上下浮动);
}

void HabitatFreePetInfoForm::Callback_Btn_详情() {
  OpenPetInfo(data, mainForm->闲汉);
}
void HabitatFreePetInfoForm::Callback_Btn_选择() {
  mainForm->闲汉去场工作(data, true);
  Hide();
}

void HabitatWorkingPetInfoForm::Callback_Btn_喂养() {
  OpenPetInfo(data, mainForm->工人);
}
void HabitatWorkingPetInfoForm::Callback_Btn_休息() {
  mainForm->工人下场休息(data, true);
  Hide();
}

}  // namespace game
