/*
 * Shows one pet with the price of its next star and requests that star. Show creates the panel and
 * hands it the pet and a callback; Refresh redraws it from the pet and the role. Once the star is
 * won, the box refreshes, runs the callback and closes.
 */
#include "pets/growth/star_box.h"

#include "core/main_data.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "pets/growth/star_up.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(PetInfoUpStar, "PetInfoUpStar")

void PetInfoUpStar::Show(const Ref<TD_Pet>& pet, std::function<void()> onSuccess) {
  Node* panel = UIManager::AddUI("UI/PetInfo/PetInfoUpStar", UIManager::PopHideViewType::上下浮动, 0.2f);
  panel->Get<PetInfoUpStar>()->SetData(pet, std::move(onSuccess));
}

void PetInfoUpStar::SetData(const Ref<TD_Pet>& shown, std::function<void()> onSuccess) {
  pet = shown;
  onSuccessRefresh = std::move(onSuccess);
  Refresh();
}

void PetInfoUpStar::Refresh() {
  Write(魔晶, MainData::role->YueLi);
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
  Write(魔晶花费, pet->Get升星魔晶花费());
  星条->SetData(*pet);
  升星按钮->interactable = CanPayStar(*pet);
  switcher->SetIdx(pet->is可以升星() ? 0 : 1);
}

void PetInfoUpStar::Btn_升星() {
  // The callback is captured by value, so it runs even if the box is gone by then. `self` is
  // tested again after it, because the callback may remove the box.
  AskForStar(pet, [self = Ptr<PetInfoUpStar>(this), onSuccess = onSuccessRefresh] {
    if (self) self->Refresh();
    if (onSuccess) onSuccess();
    if (self) self->Btn_关闭();
  });
}

void PetInfoUpStar::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动, 0.2f);
}

}  // namespace game
