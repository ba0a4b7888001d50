// Choosing the parents: candidates in a grid, chosen ones walking about, dragged from one to the other.
#pragma once

#include "data/player/pet.h"
#include "pets/breeding/breed.h"
#include "ui/lists/list_view.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"
#include "ui/pets/wandering.h"

namespace game {

class BreedParentListItem : public ListRow<TD_Pet> {
  TYPE(BreedParentListItem, ListViewItem)
  FIELD(breed, Ptr<Breed>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(shower2, Ptr<PetShower2>);          // the seed of what is dragged
  bool onDrag = false, BanClicked = false;  // for the guide
  void Refresh() override { petInfoUI->SetPet(data); }
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag) { onDrag = false; }
};

class BreederListItem : public ListRow<TD_Pet> {
  TYPE(BreederListItem, ListViewItem)
  FIELD(breed, Ptr<Breed>);
  FIELD(petShower, Ptr<PetShower>);
  bool canMove = true, onDrag = false, BanClicked = false;
  void Refresh() override;
  void Started() override { walk.Begin(Owner()); }
  void FixedStep() override;
  ACTION(Clicked);
  ACTION(OnBeginDrag);
  ACTION(OnEndDrag);

 private:
  Wandering walk;
};

// Takes a dragged pet: as a parent, or back from it.
class BreedDropManager : public Component, public HandlesDrop {
  TYPE(BreedDropManager, Component)
  FIELD(breed, Ptr<Breed>);
  FIELD(处理上场, bool);
  void OnDrop(PointerEvent* event) override;
};

// An offspring that a species can have.
class BreedChildItem : public Object {
  TYPE(BreedChildItem, Object)
  BreedChildItem() = default;
  BreedChildItem(int parent, int child) : petType(child), parentType(parent) {}
  int petType = 0, parentType = 0;
};

class BreedParentInfoBox : public Component {
  TYPE(BreedParentInfoBox, Component)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(petFightInfoUI, Ptr<PetFightInfoUI>);
  FIELD(子代列表, Ptr<ListView>);
  FIELD(选择, Ptr<Node>);
  FIELD(换下, Ptr<Node>);
  static void Show(Breed* breed, const Ref<TD_Pet>& pet);
  void SetData(Breed* breed, const Ref<TD_Pet>& pet);
  void Refresh();
  List<Ref<BreedChildItem>> GetDataSource子代() const;
  ACTION(Button_选择_Clicked);
  ACTION(Close);

 private:
  bool IsParent() const { return breed && breed->父母.Contains(pet); }

  Ptr<Breed> breed;
  Ref<TD_Pet> pet;
};

class BreedChildListItem : public ListRow<BreedChildItem> {
  TYPE(BreedChildListItem, ListViewItem)
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(图标, Ptr<Node>);
  FIELD(问号, Ptr<Node>);
  FIELD(名字, Ptr<Node>);
  void Refresh() override;
};

}  // namespace game
