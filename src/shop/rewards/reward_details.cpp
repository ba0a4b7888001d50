/*
 * Opens a box with the details of one pet or one building. Both boxes work alike: Show adds the
 * panel and hands the object and the callback to SetData, which stores them and calls Refresh to
 * draw. Close runs the callback and removes the panel.
 */
#include "shop/rewards/reward_details.h"

#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "engine/draw/text.h"
#include "shop/building_picture.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/pet_fight_info.h"
#include "ui/pets/pet_info.h"

namespace game {

REGISTER(RewardPetInfoBox, "RewardPetInfoBox")
REGISTER(RewardBuildingInfoBox, "RewardBuildingInfoBox")

using Way = UIManager::PopHideViewType;

void RewardPetInfoBox::Show(const Ref<TD_Pet>& pet, std::function<void()> onClosed) {
  // If no panel comes up, the callback is dropped without being called.
  if (Node* panel = UIManager::AddUI("UI/Reward/RewardPetInfoBox", Way::上下浮动))
    panel->Get<RewardPetInfoBox>()->SetData(pet, std::move(onClosed));
}

void RewardPetInfoBox::SetData(const Ref<TD_Pet>& shown, std::function<void()> closed) {
  pet = shown;
  onClosed = std::move(closed);
  Refresh();
}

void RewardPetInfoBox::Refresh() {
  petInfoUI->SetPet(pet);
  petFightInfoUI->SetData(pet);
}

void RewardPetInfoBox::Close() {
  // Runs while the panel still exists. Callers may pass an empty callback, as the reward tiles do.
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void RewardBuildingInfoBox::Show(const Ref<TD_Building>& building, std::function<void()> onClosed) {
  if (Node* panel = UIManager::AddUI("UI/Reward/RewardBuildingInfoBox", Way::Alpha变换))
    panel->Get<RewardBuildingInfoBox>()->SetData(building, std::move(onClosed));
}

void RewardBuildingInfoBox::SetData(const Ref<TD_Building>& shown, std::function<void()> closed) {
  building = shown;
  onClosed = std::move(closed);
  Refresh();
}

void RewardBuildingInfoBox::Refresh() {
  ShowBuildingPicture(建筑Trs.Get(), Concat(building->bId));
  名称->SetText(MainData::GetIdentifyName(building->bId));
  Ref<SD_Building> seed = building->GetSeed();
  // The bonus needs a seed row and a high enough level: for a seed of level 10 with a ratio of 5,
  // a player at level 9 sees nothing and one at level 10 sees "+5%".
  说明->Owner().SetActive(seed && MainData::role->level >= seed->level);
  if (seed) 说明->SetText(Concat("+", seed->influenceRatio, "%"));
}

void RewardBuildingInfoBox::Close() {
  if (onClosed) onClosed();
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

}  // namespace game
