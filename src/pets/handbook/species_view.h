// One species in the handbook: its values, and what it evolves into or breeds.
#pragma once

#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

class IllustratedHandbookPetView : public Component {
  TYPE(IllustratedHandbookPetView, Component)
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(obj_龙宠物, Ptr<Node>);
  FIELD(obj_普通宠物, Ptr<Node>);
  FIELD(objs_龙宠物, List<Ptr<Node>>);  // one for each stage
  FIELD(objs_普通宠物, Ptr<Node>);      // the seed of an offspring
  FIELD(有后代或龙, Ptr<Node>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  Ref<SD_Pet> petSeed;

  static void Show(const Ref<SD_Pet>& petSeed);
  ACTION(RemoveUI);
  void 普通宠物和龙();
  void Started() override;

 private:
  void ShowStage(Node& row, const Ref<SD_Pet>& stage);
  void ShowOffspring(int species);
};

class IllustratedHandbookPetView2 : public Component {
  TYPE(IllustratedHandbookPetView2, Component)
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  static void Show(const Ref<SD_Pet>& petSeed);
  void SetPetSeed(const Ref<SD_Pet>& petSeed);
  ACTION(RemoveUI);
};

// The species that a list such as "10102:60;10105:25" names.
std::vector<int> OffspringOf(const SD_Pet& species);

}  // namespace game
