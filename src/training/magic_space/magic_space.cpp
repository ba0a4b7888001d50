/*
 * Runs the screen on which idle pets are put into the places of the magic space. cellData holds
 * which pet stands where, and the two lists behind the views are rebuilt from it and from the
 * player's data. Drops on the grid go through SaveCellData, which stores the change and then
 * refreshes both lists, so a pet leaves one as it appears in the other.
 */
#include "training/magic_space/magic_space.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/activity.h"
#include "data/player/building_manager.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "ui/widgets/dragable.h"

namespace game {

REGISTER(MagicSpaceCell, "MagicSpaceCell")
REGISTER(MagicSpace, "MagicSpace")
REGISTER(MagicSpaceBagListItem, "MagicSpaceBagListItem")
REGISTER(MagicSpaceBag, "MagicSpaceBag")
SCREEN(MagicSpace, [](const Argument&) { MagicSpace::ShowAsync(); })

void MagicSpace::ShowAsync() {
  FullWindowManager::Instence()->CreateAsync("UI/MagicSpace/MagicSpace");
}

void MagicSpace::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void MagicSpace::Started() {
  Ref<TD_Building> house = BuildingManager::GetGDBuildingFirstByBid(Building_魔力空间);
  String level = house ? GameUtil::多语言替换X级(Concat(house->bLevel)) : String("");
  text_Title->SetText(Concat(Lng::GetText("UI.魔力空间"), " ", level));
  // The views get their lists once, here; the refreshes clear and refill these same lists instead
  // of making new ones.
  gridPageView_Main->SetDataSource(idleMonsters);
  customAreaView_Main->SetDataSource(magicSpceCell);
  Refresh();
}

void MagicSpace::Refresh() {
  刷新数据源_闲怪();
  刷新数据源_经验穴();
}

bool MagicSpace::IsPlaced(const TD_Pet& pet) const {
  // Pets are matched by id, so a different object for the same pet still counts as placed.
  return std::ranges::any_of(cellData, [&](auto& placed) { return placed && placed->mypId == pet.mypId; });
}

void MagicSpace::刷新数据源_闲怪() {
  idleMonsters.Clear();
  for (auto [id, pet] : MainData::role->mypets) {
    if (IsPlaced(*pet)) continue;
    pet->SetDirty(true);
    idleMonsters.Add(pet);
  }
  GameUtil::SortPets(idleMonsters, true);
}

void MagicSpace::刷新数据源_经验穴() {
  const Ref<TD_MagicSpace>& space = MainData::role->myMagicSpace;
  // Without data of the space the list keeps what it held.
  if (!space) return;
  magicSpceCell.Clear();
  for (int i = 0; i < kCells; ++i) {
    auto place = New<MagicSpaceCell>();
    place->index = i;
    place->cell = space->IsOpen(i);
    place->endTime = space->EndOfWait(i);
    place->pet = cellData[size_t(i)];
    magicSpceCell.Add(place);
  }
}

void MagicSpace::SaveCellData(int idx, const Ref<TD_Pet>& pet) {
  // Whoever stood there is overwritten, and is idle again after the refresh unless another place
  // holds the pet.
  cellData[size_t(idx)] = pet;
  Refresh();
}

// --- the idle pets ---

void MagicSpaceBagListItem::Clicked() {
  if (data) OpenScreen("Buzhen_IdleMonsterMessage", Argument(data.Get()));
}

void MagicSpaceBagListItem::OnBeginDrag() {
  auto* drag = Get<DragableUI>();
  if (!data) return drag->Cancel();
  drag->data = data;
  Node* figure = petShower2->Owner().Copy(petShower2->Owner().Parent());
  figure->SetActive(true);
  figure->Get<PetShower2>()->SetPetSeedId(data->pId, "info");
  drag->SetOverride(figure);
}

void MagicSpaceBag::OnDrop(PointerEvent* event) {
  auto* drag = DragableUI::DroppedBy(event);
  if (!drag) return;
  // A dragged idle pet is no place, so dropping it back on the grid changes nothing and only marks
  // the event as used.
  if (auto* place = As<MagicSpaceCell>(drag->data.Get())) _parent->SaveCellData(place->index, nullptr);
  event->used = true;
}

}  // namespace game
