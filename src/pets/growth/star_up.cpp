/*
 * Decides whether a pet's next star is affordable and sends the request, which both the star box
 * and the star screen use.
 */
#include "pets/growth/star_up.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "engine/input/input.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "ui/boxes/info_box.h"

namespace game {

bool HasCopiesForStar(const TD_Pet& pet) {
  return pet.petNum >= pet.Get升星怪兽花费();
}
bool CanPayStar(const TD_Pet& pet) {
  return HasCopiesForStar(pet) && MainData::role->YueLi >= pet.Get升星魔晶花费();
}

void AskForStar(const Ref<TD_Pet>& pet, std::function<void()> won) {
  if (Input::IsDoubleTap()) return;
  if (!HasCopiesForStar(*pet)) return;
  if (!CanPayStar(*pet)) {
    // The copies were checked above, so what is missing here can only be crystals.
    InfoBox::Notice(Lng::GetText("Main.魔晶不够"));
    return;
  }
  // Stays unset for a pet whose pStatusHabitat is 0; otherwise the request also carries the
  // buildings that the rise affects.
  List<Ref<RE_Building>> around;
  if (pet->pStatusHabitat != 0) around = pet->Get升级影响的建筑();
  Ask(New<UL_manorcp_pet2_upstar>(around, pet->mypId), [pet, won] {
    // Set before `won`, so that whatever it redraws can already see the flag.
    if (pet->Seed()->is橙怪满足星级进化条件(pet->starLevel)) MainData::role->needShow_宠物进化 = true;
    won();
  });
}

}  // namespace game
