// The dragon hall: each dragon has two veins, and their nodes make it stronger.
#pragma once

#include "sky/veins/line_frame.h"
#include "ui/pets/pet_info.h"

namespace game {

class DragonVein;

class DragonVeinToggleListItem : public Component {
  TYPE(DragonVeinToggleListItem, Component)
  FIELD(obj_选中, Ptr<Node>);
  FIELD(obj_未选中, Ptr<Node>);
  FIELD(toggle, Ptr<::engine::Toggle>);
  FIELD(petInfoUI_选中, Ptr<PetInfoUI>);
  FIELD(petInfoUI_未选中, Ptr<PetInfoUI>);
  FIELD(_parent, Ptr<DragonVein>);
  Ref<TD_Pet> pet;
  void SetData(const Ref<TD_Pet>& pet, bool isOn);
  ACTION(Toggle);
};

class DragonVein : public Component {
  TYPE(DragonVein, Component)
  FIELD(trs_listViewParent, Ptr<Node>);  // only one of its rows is chosen
  FIELD(obj_DragonVeinoggleListItemSeed, Ptr<Node>);
  FIELD(text_标签天罡, Ptr<Text>);
  FIELD(text_标签地煞, Ptr<Text>);
  FIELD(dragonVeinLineFrame, Ptr<DragonVeinLineFrame>);
  FIELD(没有龙, Ptr<Node>);
  FIELD(有, Ptr<Node>);  // what the player has for them
  Ref<TD_Pet> showPet;

  static void Show(const Ref<TD_Pet>& pet);  // none: the first one
  static bool IsDragon(const Ref<TD_Pet>& pet);
  static List<Ref<TD_Pet>> GetDragonList();
  const Ref<TD_Pet>& petInfo() const { return _petInfo; }
  void SetPetInfo(const Ref<TD_Pet>& dragon);
  void Started() override;
  ACTION(Btn_关闭);

 private:
  DragonVeinToggleListItem* AddRow(const Ref<TD_Pet>& dragon, bool isOn);
  Ref<TD_Pet> _petInfo;
};

}  // namespace game
