/*
 * Packs its arguments into one request object and opens the "PetInfo" screen by name with it.
 */
#include "ui/pets/open_pet_info.h"

#include "ui/screens.h"

namespace game {

REGISTER(PetInfoRequest, "PetInfoRequest")

void OpenPetInfo(const Ref<TD_Pet>& pet, const List<Ref<TD_Pet>>& dataSource, int pageType) {
  auto request = New<PetInfoRequest>();
  request->pet = pet;
  request->dataSource = dataSource;
  request->pageType = pageType;
  OpenScreen("PetInfo", Argument(request.Get()));
}

}  // namespace game
