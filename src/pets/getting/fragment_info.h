// Fragments of one species in short. A template holds the parts that it wants.
#pragma once

#include "ui/pets/pet_icon.h"

namespace game {

class TD_PetFragment;

class PetFragmentInfoUI : public Component {
  TYPE(PetFragmentInfoUI, Component)
  FIELD(petIcon, Ptr<PetIconUI>);
  FIELD(名称, Ptr<Text>);
  FIELD(星级, Ptr<StarLevel>);
  FIELD(职业, Ptr<ImageGroupUI>);
  FIELD(种族, Ptr<ImageGroupUI>);
  FIELD(数量, Ptr<Text>);
  FIELD(数量_需求, Ptr<Text>);
  FIELD(可使用万能碎片, Ptr<Text>);
  void SetData(const Ref<TD_PetFragment>& held);  // none: universal fragments
};

}  // namespace game
