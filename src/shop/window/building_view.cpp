/*
 * Lists the buildings of one type in the shop window and starts building the one that is tapped.
 * RefreshBuildingList copies the rows from the seed tables or from storage, drops those that are
 * offline, and sorts them by a rule that depends on the type. The result stays in dataSource,
 * which the taps, the scrolling and the guide all search. StartBuilding and StoredRow also serve
 * the catalogue panel.
 */
#include "shop/window/building_view.h"

#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "shop/window/shop_ui.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"

namespace game {

REGISTER(ShopBuildingView, "ShopBuildingView")

using Rows = List<Ref<SD_Building>>;

void StartBuilding(const Ref<SD_Building>& row) {
  OpenScreen("Action_Build", row.Get());
}

// Copies the row by writing it out and reading it back. The mark isStore must go on a copy, since
// the seed row is shared and would otherwise count as stored everywhere.
Ref<SD_Building> StoredRow(const SD_Building& row) {
  auto copy = New<SD_Building>();
  copy->FromBon(row.ToBon());
  copy->isStore = true;
  return copy;
}

// --- what is listed, and in which order ---

static Rows RowsOf(int type) {
  // Each case returns a copy because the caller removes and sorts in place.
  SD_AllSeeds& seeds = *MainData::sd_allseeds();
  switch (type) {
    case Building_Type_障碍物:
      return seeds.roadblock().Copy();
    case Building_Type_巢穴:
      return seeds.habitats().Copy();
    case Building_Type_功能建筑:
      return seeds.buildings().Copy();
    case Building_Type_装饰物:
      return seeds.ornamental().Copy();
    // Farmland has no case: SortBuildings puts it in front of the functional buildings.
    default:
      return Rows::NewEmpty();
  }
}

// Gives one row per stored piece, so two of the same ornament make two cards. Stored things that
// aren't ornaments find no match and are left out.
static Rows StoredOrnaments() {
  Rows rows = Rows::NewEmpty();
  for (const Ref<TD_BuildingStore>& stored : MainData::role->mybuildingsStore) {
    for (const Ref<SD_Building>& row : MainData::sd_allseeds()->ornamental()) {
      if (row->bId != stored->bId) continue;
      rows.Add(StoredRow(*row));
      break;
    }
  }
  return rows;
}

static void SortByLevel(const Rows& rows) {
  rows.Sort([](const auto& a, const auto& b) { return a->level < b->level; });
}

static void SortHabitats(const Rows& rows) {
  rows.Sort([](const auto& a, const auto& b) {
    // False sorts before true, so what is unlocked comes first: an unlocked habitat of level 9
    // precedes a locked one of level 5. Equal levels go by id.
    return std::tuple(a->IsLock(), a->level, a->bId) < std::tuple(b->IsLock(), b->level, b->bId);
  });
}

// Fields, what can be built, what cannot yet, what is there already.
static Rows SortBuildings(const Rows& all) {
  Rows rows = MainData::sd_allseeds()->farms().Copy(), locked = Rows::NewEmpty(), owned = Rows::NewEmpty();
  // Sorting before the split keeps each group in order of level. The farms keep the order of their
  // table.
  SortByLevel(all);
  for (const Ref<SD_Building>& row : all) {
    // Ownership is tested before the level. For a player at level 10, a building of level 10 can
    // be built and one of level 12 is locked, but an owned one goes to the end whatever its level.
    bool isOwned = false;
    for (auto [id, build] : MainData::role->mybuildings) isOwned = isOwned || build->bId == row->bId;
    (isOwned ? owned : row->level > MainData::role->level ? locked : rows.Ensure()).Add(row);
  }
  for (const Rows& more : {locked, owned}) {
    for (const Ref<SD_Building>& row : more) rows.Ensure().Add(row);
  }
  return rows;
}

// Equal bonuses go by id. Otherwise, for a player at level 10, level 5 precedes 12 and 12 precedes
// 15. Where the levels don't decide, an ornament with a bonus precedes one without, and then the
// smaller bonus comes first. A level equal to the player's is neither above nor below, so the
// bonus decides there.
static bool IsBefore(const SD_Building& a, const SD_Building& b) {
  int level = MainData::role->level, bonusA = a.influenceRatio, bonusB = b.influenceRatio;
  if (bonusA == bonusB) return a.bId < b.bId;
  if (a.level != b.level) {
    if (a.level < level && b.level > level) return true;
    if (a.level > level && b.level < level) return false;
    if (a.level > level && b.level > level) return a.level < b.level;
  }
  if ((bonusA > 0) != (bonusB > 0)) return bonusA > 0;
  return bonusA < bonusB;
}

// The rule can be circular, which std::sort can't handle.
static void SortOrnaments(const Rows& rows) {
  // Insertion by swapping neighbours ends under any rule, since row i moves down at most i places.
  for (int i = 1; i < rows.Count(); ++i) {
    for (int k = i; k > 0 && IsBefore(*rows[k], *rows[k - 1]); --k) std::swap(rows[k], rows[k - 1]);
  }
}

void ShopBuildingView::RefreshBuildingList(int bType) {
  Rows rows = bType == Building_Type_仓库 ? StoredOrnaments() : RowsOf(bType).Ensure();
  // Stored ornaments skip this filter, so they stay listed even when no longer online.
  if (bType != Building_Type_仓库)
    std::erase_if(rows.Data(), [](const Ref<SD_Building>& row) { return !row->isOnline; });
  if (bType == Building_Type_巢穴)
    SortHabitats(rows);
  else if (bType == Building_Type_功能建筑)
    rows = SortBuildings(rows);
  else if (bType == Building_Type_装饰物)
    SortOrnaments(rows);
  else
    SortByLevel(rows);
  dataSource = rows;
  listViewBuilding->SetDataSource(dataSource);
}

// --- opening, and picking ---

void ShopBuildingView::Init(int target, int buildingType) {
  targetBid = target;
  RefreshBuildingList(buildingType);
  // Goes to the start first, which is where the list stays if the target isn't among the rows.
  listViewBuilding->ShowStart();
  for (const Ref<SD_Building>& row : dataSource) {
    if (row->bId == targetBid) return listViewBuilding->ShowData(row.Get());
  }
}

void ShopBuildingView::Callback_OnBuildingItemClicked(BuildingListItem* item) {
  auto* row = As<SD_Building>(item->Data());
  if (!row || !dataSource.Contains(row)) return;
  item->SetIsChecked(true);
  seed = row;
  StartBuilding(seed);
  FullWindowManager::Instence()->CloseImmediately();
}

// --- the guide ---

Node* ShopBuildingView::GetTableItemTrans(int buildingId) {
  return ShopUI::ShopUI_GetRectByBuildingType(buildingId);
}

// Null if the building isn't listed or its row has no item at the moment. With scrolls set, the
// list moves to the row before the item is asked for.
Node* ShopBuildingView::GetBuildingTrans(int buildingId, bool scrolls) {
  for (const Ref<SD_Building>& row : dataSource) {
    if (row->bId != buildingId) continue;
    if (scrolls) listViewBuilding->ShowData(row.Get());
    ListViewItem* item = listViewBuilding->GetItemByData(row.Get());
    return item ? &item->Owner() : nullptr;
  }
  return nullptr;
}

void ShopBuildingView::FixedStep() {
  if (targetBid < 0) return;
  if (!guideMask) {
    guideMask = GuidePointer::Show();
    if (!guideMask) return;
    guideMask->LetTouchesThrough();
  }
  // Pointed anew on every step, so the guide follows the card if it moves.
  if (Node* target = GetBuildingTrans(targetBid)) guideMask->PointAt(target);
  // Sideways scrolling stays off while the guide is up; Disabled turns it on again.
  listViewBuilding->scrollRect->horizontal = false;
}

void ShopBuildingView::Disabled() {
  // Without a guide the scrolling was never switched off here, so there is nothing to restore.
  if (!guideMask) return;
  guideMask = nullptr;
  listViewBuilding->scrollRect->horizontal = true;
}

}  // namespace game
