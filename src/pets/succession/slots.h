// The two sides of the succession screen.
#pragma once

#include "pets/succession/preview.h"
#include "ui/lists/grid_page_view.h"
#include "ui/pets/pet_info.h"

namespace game {

// A pet card that puts the level after the succession over the present one when there is a
// preview.
class SuccessionPetInfoUI : public PetInfoUI {
  TYPE(SuccessionPetInfoUI, PetInfoUI)
  void SetSuccessionPetData(const Ref<SuccessionPetData>& data);
};

class Pet3WInfoUI : public Component {
  TYPE(Pet3WInfoUI, Component)
  FIELD(武力_值, Ptr<Text>);
  FIELD(绝技_值, Ptr<Text>);
  FIELD(法术_值, Ptr<Text>);
  void SetData(const TD_Pet& pet);
};

// Falls back to the inherited SetData while there is no preview, so both sides can use the same
// part.
class SuccessionPet3WUI : public Pet3WInfoUI {
  TYPE(SuccessionPet3WUI, Pet3WInfoUI)
  void SetSuccessionPetData(const SuccessionPetData& data);
};

class SuccessionPetGiftUI : public Component {
  TYPE(SuccessionPetGiftUI, Component)
  FIELD(普通攻击, Ptr<Node>);  // one of these two, by class
  // Chosen by the pet's Seed()->AttacksByMagic(); the text of the hidden node is not updated.
  FIELD(法术攻击, Ptr<Node>);
  FIELD(生命值_值, Ptr<Text>);
  FIELD(普通攻击_值, Ptr<Text>);
  FIELD(普通防御_值, Ptr<Text>);
  FIELD(法术攻击_值, Ptr<Text>);
  FIELD(法术防御_值, Ptr<Text>);
  FIELD(绝技攻击_值, Ptr<Text>);
  FIELD(绝技防御_值, Ptr<Text>);
  void SetData(const SuccessionPetData& data);
};

// One whole side: null data hides this node and shows nullUI, other data does the reverse and
// fills the parts.
class SuccessionPetItemUI : public Component {
  TYPE(SuccessionPetItemUI, Component)
  FIELD(petInfo, Ptr<SuccessionPetInfoUI>);
  FIELD(giftInfo, Ptr<SuccessionPetGiftUI>);
  FIELD(p3WInfo, Ptr<SuccessionPet3WUI>);
  FIELD(contractInfo, Ptr<Text>);
  FIELD(nullUI, Ptr<Node>);  // in place of this one while nobody is chosen
  void SetData(const Ref<SuccessionPetData>& data);
};

class SuccessionPetGridItemUI : public ListRow<TD_Pet> {
  TYPE(SuccessionPetGridItemUI, ListViewItem)
  FIELD(petInfo, Ptr<PetInfoUI>);
  // Shows the pet itself, without a preview, since the result depends on who is chosen on the
  // other side.
  void Refresh() override { petInfo->SetPet(data); }
};

}  // namespace game
