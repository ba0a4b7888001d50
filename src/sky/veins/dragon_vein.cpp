/*
 * Fills the dragon hall with the player's dragons and passes the chosen one on to the line frame.
 * Show puts showPet on the panel it has just added; Started reads it later, so it must be set by
 * then. Started sorts the dragons, makes their rows and turns one on, and a row that is on hands
 * its dragon to SetPetInfo, which keeps it and gives it to the frame. Touching a row later takes
 * the same path through Toggle.
 */
#include "sky/veins/dragon_vein.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/pets.h"
#include "pets/screen/pet_screen.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(DragonVeinToggleListItem, "DragonVeinToggleListItem")
REGISTER(DragonVein, "DragonVein")
SCREEN(DragonVein, [](const Argument& pet) { DragonVein::Show(pet.To<Ref<TD_Pet>>()); })

// --- a dragon of the list ---

void DragonVeinToggleListItem::SetData(const Ref<TD_Pet>& dragon, bool isOn) {
  if (!dragon) return Owner().Destroy();
  pet = dragon;
  toggle->SetOn(isOn);
  // Called by hand, so the two looks follow isOn whether or not SetOn reports a change. pet has to
  // be set before this, as Toggle does nothing without one.
  Toggle();
  petInfoUI_选中->SetPet(pet);
  petInfoUI_未选中->SetPet(pet);
}

void DragonVeinToggleListItem::Toggle() {
  if (!pet) return;
  // Open bubbles and unfolded sums belong to the dragon shown so far, so they close first.
  _parent->dragonVeinLineFrame->Btn_收缩();
  obj_选中->SetActive(toggle->IsOn());
  obj_未选中->SetActive(!toggle->IsOn());
  // A row that is turned off changes its look and leaves the frame to the row that is turned on.
  if (toggle->IsOn()) _parent->SetPetInfo(pet);
}

// --- the screen ---

void DragonVein::Show(const Ref<TD_Pet>& pet) {
  if (Node* panel = UIManager::AddUI("UI/Sky/DragonVein", UIManager::PopHideViewType::Alpha变换))
    panel->Get<DragonVein>()->showPet = pet;
}

void DragonVein::Btn_关闭() {
  auto* below = StaticRoot::Instance()->gameUIRoot()->GetBelow<PetInfo>();
  if (below) below->Refresh();  // its dragon may be stronger
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

bool DragonVein::IsDragon(const Ref<TD_Pet>& pet) {
  return pet->Seed()->IsDragon();
}

List<Ref<TD_Pet>> DragonVein::GetDragonList() {
  auto dragons = List<Ref<TD_Pet>>::NewEmpty();
  for (auto [id, pet] : MainData::role->mypets) {
    if (IsDragon(pet)) dragons.Add(pet);
  }
  return dragons;
}

DragonVeinToggleListItem* DragonVein::AddRow(const Ref<TD_Pet>& dragon, bool isOn) {
  Node* row = obj_DragonVeinoggleListItemSeed->Copy(trs_listViewParent.Get());
  row->SetActive(true);
  auto* item = row->Get<DragonVeinToggleListItem>();
  item->SetData(dragon, isOn);
  return item;
}

void DragonVein::Started() {
  constexpr float kRow = 126;
  text_标签天罡->SetText(Lng::GetText("Sky.天罡"));
  text_标签地煞->SetText(Lng::GetText("Sky.地煞"));
  List<Ref<TD_Pet>> dragons = GetDragonList();
  没有龙->SetActive(dragons.Count() == 0);
  有->SetActive(dragons.Count() > 0);
  // Sorted before the rows are made, as the index decides which row starts on and how far the list
  // is moved.
  dragons.Sort([](const Ref<TD_Pet>& a, const Ref<TD_Pet>& b) { return GameUtil::PetCompare(a, b, 0) < 0; });
  Ptr<DragonVeinToggleListItem> wanted;
  for (int i = 0; i < dragons.Count(); ++i) {
    auto* item = AddRow(dragons[i], i == 0);
    if (!showPet || dragons[i]->mypId != showPet->mypId) continue;
    // The match is by mypId, so showPet may have been another object for the same dragon; from
    // here on it is the one in the role's list.
    showPet = dragons[i];
    wanted = item;
    // Moves the list left by one row width for each row before the wanted one: for i = 3, x
    // becomes -378.
    trs_listViewParent->SetPosition({-kRow * float(i), trs_listViewParent->Position().y});
  }
  // Row 0 was turned on in the loop; the wanted row takes over once all rows exist. With no match,
  // row 0 stays chosen.
  if (wanted) wanted->toggle->SetOn(true);
}

void DragonVein::SetPetInfo(const Ref<TD_Pet>& dragon) {
  _petInfo = dragon;
  dragonVeinLineFrame->SetPet(dragon);
}

}  // namespace game
