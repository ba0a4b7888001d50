// One pet with its values, to be chosen or left.
#pragma once

#include <functional>

#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

// Keeps the pet and both callbacks while it is open. Either callback may be empty, as each is
// tested before its call.
class PetInfoBox : public Component {
  TYPE(PetInfoBox, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  using Chosen = std::function<void(const Ref<TD_Pet>&)>;

  // Close removes the box through UIManager, so the returned pointer mustn't be used after that.
  static PetInfoBox* Show(const Ref<TD_Pet>& pet, Chosen onSelected, std::function<void()> onClosed);
  void SetData(const Ref<TD_Pet>& pet, Chosen onSelected, std::function<void()> onClosed);
  void Refresh();
  ACTION(Button_选择_Clicked);
  ACTION(Close);

 private:
  Ref<TD_Pet> pet;
  Chosen onSelected;
  std::function<void()> onClosed;
};

}  // namespace game
