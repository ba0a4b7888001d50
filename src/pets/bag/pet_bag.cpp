/*
 * Shows the player's pets in a paged grid, filtered by petType. Every path that fills the grid
 * gets its rows from GetDataSource_我的, which wraps the pets in new items on each call. A row then
 * draws its item's pet and opens the pet's details when tapped.
 */
#include "pets/bag/pet_bag.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "pets/handbook/handbook.h"
#include "ui/panels/full_window.h"
#include "ui/pets/open_pet_info.h"
#include "ui/screens.h"

namespace game {

REGISTER(PetBagItem, "PetBagItem")
REGISTER(PetBag, "PetBag")
REGISTER(PetBagListItem, "PetBagListItem")
SCREEN(PetBag, [](const Argument&) { PetBag::Show(); })

void PetBag::Show() {
  FullWindowManager::Instence()->CreateAsync("UI/PetBag/PetBag");
}

// Renews the rows only; page and count are left to Refresh_我的.
void PetBag::Enabled() {
  gridPageView_我的->SetDataSource(GetDataSource_我的());
}

void PetBag::SetPetType(int type) {
  petType = type;
  Refresh_我的(true);
}

void PetBag::Refresh_我的(bool enabled) {
  gridPageView_我的->Owner().SetActive(enabled);
  if (!enabled) return;
  gridPageView_我的->SetDataSource(GetDataSource_我的());
  gridPageView_我的->SetPage(0, false);
  // Counts all the pets, whatever the filter lets through.
  textEx_Index->SetText(Concat(Lng::GetText("UI.已拥有_"), MainData::role->我的怪兽().Count()));
}

void PetBag::Refresh() {
  gridPageView_我的->SetDataSource(GetDataSource_我的());
  gridPageView_我的->Refresh();
}

List<Ref<PetBagItem>> PetBag::GetDataSource_我的() const {
  auto shown = List<Ref<PetBagItem>>::NewEmpty();
  for (const Ref<TD_Pet>& pet : MainData::role->我的怪兽Sorted(true)) {
    // Race 3 is pFamilyId 103; race 0 lets every pet through.
    if (petType == 0 || pet->Seed()->pFamilyId == petType + 100) shown.Add(New<PetBagItem>(false, pet));
  }
  return shown;
}

// Searches the rows as filtered now and turns the grid to the first pet whose rare is above 1.
// Null when the grid isn't set or no row fits.
Node* PetBag::GetGuideItem() {
  if (!gridPageView_我的) return nullptr;
  const DataSource& shown = gridPageView_我的->GetDataSource();
  for (int i = 0; i < shown.Count(); ++i) {
    auto* item = As<PetBagItem>(shown[i]);
    if (item && item->pet->Seed()->rare > 1) return gridPageView_我的->TurnTo(item);
  }
  return nullptr;
}

void PetBag::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}
void PetBag::Btn_图鉴() {
  IllustratedHandbook::ShowAsync();
}

void PetBagListItem::Refresh() {
  petInfoUI->SetPet(data->pet);
  int species = data->pet->pId;
  text_Name->SetText(
      GameUtil::GetStringWithColor(MainData::GetIdentifyName(species), data->pet->Seed()->rare));
}

void PetBagListItem::Clicked() {
  if (data && data->pet) OpenPetInfo(data->pet, nullptr);
}

}  // namespace game
