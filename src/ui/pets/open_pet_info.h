// Opens the pet screen, which lives in a higher room: on a pet, to page through others, at one of its pages.
#pragma once

#include "data/player/pet.h"

namespace game {

struct PetInfoRequest : Object {
  TYPE(PetInfoRequest, Object)
  Ref<TD_Pet> pet;               // none: the first of the list
  List<Ref<TD_Pet>> dataSource;  // none: all of the player's pets
  int pageType = 0;
};

void OpenPetInfo(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, int pageType = 0);

}  // namespace game
