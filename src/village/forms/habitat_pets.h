// The panels of the habitat's window for one pet: one that is free, and one that works.
#pragma once

#include "ui/pets/pet_fight_info.h"
#include "village/forms/habitat_options.h"

namespace game {

class HabitatPetForm : public Component {
  TYPE(HabitatPetForm, Component)
  FIELD(mainForm, Ptr<HabitatOptionForm>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  Ref<TD_Pet> data;
  void Show(const Ref<TD_Pet>& pet);
  ACTION(Hide);
  void Enabled() override {
    if (data) Refresh();
  }

 private:
  void Refresh();
};

class HabitatFreePetInfoForm : public HabitatPetForm {
  TYPE(HabitatFreePetInfoForm, HabitatPetForm)
  ACTION(Callback_Btn_详情);
  ACTION(Callback_Btn_选择);
};

class HabitatWorkingPetInfoForm : public HabitatPetForm {
  TYPE(HabitatWorkingPetInfoForm, HabitatPetForm)
  ACTION(Callback_Btn_喂养);
  ACTION(Callback_Btn_休息);
};

}  // namespace game
