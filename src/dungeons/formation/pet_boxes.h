// A pet of the formation, an idle one, and what places mean.
#pragma once

#include <functional>

#include "data/player/pet.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

class Buzhen_BuzhenMonsterMessage : public Component {
  TYPE(Buzhen_BuzhenMonsterMessage, Component)
  using ChangePet = std::function<void(const Ref<TD_Pet>&)>;
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);

  // `leave` takes the pet off the formation; `pets` are those to page through.
  static void Show(const Ref<TD_Pet>& pet, ChangePet leave, const List<Ref<TD_Pet>>& pets);
  void SetData(const Ref<TD_Pet>& pet, ChangePet leave, const List<Ref<TD_Pet>>& pets);
  ACTION(详情);
  ACTION(下阵);
  ACTION(RemoveUI);

 private:
  Ref<TD_Pet> pet;
  List<Ref<TD_Pet>> pets;
  ChangePet onClick;
};

class Buzhen_IdleMonsterMessage : public Component {
  TYPE(Buzhen_IdleMonsterMessage, Component)
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  static void Show(const Ref<TD_Pet>& pet);
  void SetData(const Ref<TD_Pet>& pet);
  ACTION(RemoveUI);
};

class Buzhen_Info : public Component {
  TYPE(Buzhen_Info, Component)
  static void Show();
  ACTION(Btn_关闭);
};

}  // namespace game
