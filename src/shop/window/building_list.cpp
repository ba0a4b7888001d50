/*
 * Runs the building catalogue as a panel with tabs. Show creates the panel and calls Init, which
 * builds the tabs, chooses one and scrolls to a wanted building. Check is the one way to change
 * tabs: it stores the type, redraws the tabs and refills the list. A tap on a card starts building
 * and closes the panel. While a target id is set, FixedStep looks for its tab and card and points
 * the guide at them.
 */
#include "shop/window/building_list.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(TableBarItemData, "TableBarItemData")
REGISTER(TableBarItem, "TableBarItem")
REGISTER(BuildingListView, "BuildingListView")
SCREEN(BuildingListView, [](const Argument& building) { BuildingListView::Show(building.AsInt()); })

void BuildingListView::Show(int targetBid) {
  Node* panel = UIManager::AddUI("Village/BuildingView");
  if (!panel) return;
  UIManager::PopView(panel->Child(1), UIManager::PopHideViewType::下平移);
  panel->Get<BuildingListView>()->Init(targetBid);
}

void BuildingListView::Started() {
  // Init clears isDesign, so it has to run before this; a panel that Show did not open removes
  // itself.
  if (isDesign) Owner().Destroy();
}

void BuildingListView::Close() {
  Owner().Destroy();
}

// --- tabs ---

static String Counted(const char* title, int type) {
  // Gives a title with its count, such as "(3/8)" for 3 owned where the rule allows 8.
  return Concat(Lng::GetText(title), "(", BuildingManager::GetOwnCount(type), "/",
                BuildingManager::GetRule(type)->totalNum, ")");
}

// One stored building whose row is online is enough for the storage tab to appear.
static bool HasStoredForSale() {
  for (const Ref<TD_BuildingStore>& stored : MainData::role->mybuildingsStore) {
    Ref<SD_Building> row = MainData::sd_allseeds()->buidings_map().Get(stored->bId);
    if (row && row->isOnline) return true;
  }
  return false;
}

void BuildingListView::Init(int target) {
  targetBid = target;
  isDesign = false;
  tabs = List<Ref<TableBarItemData>>::NewEmpty();
  auto add = [this](int type, const String& title) { tabs.Add(New<TableBarItemData>(type, title)); };
  add(Building_Type_巢穴, Counted("Building.建筑类名巢穴", Building_Type_巢穴));
  add(Building_Type_功能建筑, Lng::GetText("Building.建筑类名建筑"));
  add(Building_Type_农田, Counted("Building.建筑类名农田", Building_Type_农田));
  add(Building_Type_装饰物, Lng::GetText("Building.建筑类名装饰"));
  if (HasStoredForSale()) add(Building_Type_仓库, Lng::GetText("Building.仓库"));
  add(Building_Type_障碍物, Lng::GetText("Building.建筑类名障碍"));
  listViewTableBar->SetDataSource(tabs);
  Ref<SD_Building> row = MainData::sd_allseeds()->buidings_map().Get(targetBid);
  // An id of -1 means no wish and opens the habitats. Any other id without a row stops here, with
  // the tabs in place but none chosen.
  if (targetBid != -1 && !row) return;
  Check(row ? row->bType : int(Building_Type_巢穴));
  // Can only follow Check, which fills the list that is scrolled.
  if (row) listViewBuilding->ShowData(row.Get());
}

void BuildingListView::Check(int type) {
  // The new type is stored before the tabs refresh, because each compares itself with ShownType().
  // Choosing the same tab again refills the list but doesn't send it back to the start.
  bool isOther = std::exchange(shownType, type) != type;
  for (auto* tab : listViewTableBar->Owner().GetAllBelow<TableBarItem>()) {
    if (tab->Data()) tab->Refresh();
  }
  RefreshBuildingList(type);
  if (isOther) listViewBuilding->ShowStart();
}

void BuildingListView::Callback_TableItemClicked(TableBarItem* tab) {
  Check(As<TableBarItemData>(tab->Data())->type);
}

bool TableBarItem::IsChecked() const {
  return data && data->type == form->ShownType();
}

void TableBarItem::Refresh() {
  Node* look = (IsChecked() ? trs选中 : trs普通).Get();
  // There is one set of content for both looks; it moves into the frame that applies, and the
  // other frame is hidden.
  if (trs内容->Parent() != look) trs内容->SetParent(look);
  for (Node* other : content->Children()) other->SetActive(other == look);
  trs内容->MoveToBack();
  text->SetText(data->title);
}

void TableBarItem::Callback_ItemClicked() {
  form->Callback_TableItemClicked(this);
}

// --- buildings ---

void BuildingListView::RefreshBuildingList(int bType) {
  // Builds a new list on each call, so filtering and sorting leave the seed tables alone. Storage
  // gets one marked copy per stored building; after that the rows of the wanted type are added.
  auto rows = List<Ref<SD_Building>>::NewEmpty();
  const GD_Role& player = *MainData::role;
  if (bType == Building_Type_仓库) {
    for (const Ref<TD_BuildingStore>& stored : player.mybuildingsStore) {
      if (Ref<SD_Building> row = MainData::sd_allseeds()->buidings_map().Get(stored->bId))
        rows.Add(StoredRow(*row));
    }
  }
  for (auto [id, row] : MainData::sd_allseeds()->buidings_map()) {
    bool isThere = false;
    for (auto [mybId, build] : player.mybuildings) {
      // Only functional buildings drop out once owned; of the other types the player may see the
      // same row again.
      isThere = isThere || (bType == Building_Type_功能建筑 && build->bId == id);
    }
    if (row->bType == bType && !isThere) rows.Add(row);
  }
  // Applies to the stored copies too, which matches the test that decides on the storage tab.
  std::erase_if(rows.Data(), [](const Ref<SD_Building>& row) { return !row->isOnline; });
  rows.Sort([](const auto& a, const auto& b) { return a->level < b->level; });
  // Kept as a member because taps and the guide look rows up in it.
  dataSource = rows;
  listViewBuilding->SetDataSource(dataSource);
}

void BuildingListView::Callback_OnBuildingItemClicked(BuildingListItem* item) {
  auto* row = As<SD_Building>(item->Data());
  // Ignores a card whose row is no longer in the current list.
  if (!row || !dataSource.Contains(row)) return;
  item->SetIsChecked(true);
  seed = row;
  StartBuilding(seed);
  Close();
}

// --- the guide ---

int BuildingListView::GetTapIndexByBuildingType(int buildingId) {
  // Goes by id range alone: 2005 gives habitats, 3000 functional buildings, 4999 farmland and 5000
  // ornaments.
  return buildingId < 3000   ? Building_Type_巢穴
         : buildingId < 4000 ? Building_Type_功能建筑
         : buildingId < 5000 ? Building_Type_农田
                             : Building_Type_装饰物;
}

Node* BuildingListView::GetTableItemTrans(int buildingId) {
  for (const Ref<TableBarItemData>& tab : tabs) {
    if (tab->type != GetTapIndexByBuildingType(buildingId)) continue;
    ListViewItem* item = listViewTableBar->GetItemByData(tab.Get());
    // Null while the list has no item for this tab; FixedStep then tries again.
    return item ? &item->Owner() : nullptr;
  }
  return nullptr;
}

Node* BuildingListView::GetBuildingTrans(int buildingId) {
  for (const Ref<SD_Building>& row : dataSource) {
    if (row->bId != buildingId) continue;
    ListViewItem* item = listViewBuilding->GetItemByData(row.Get());
    return item ? &item->Owner() : nullptr;
  }
  return nullptr;
}

// Does nothing without a target. Otherwise it keeps trying until the guide exists and both places
// are found.
void BuildingListView::FixedStep() {
  if (targetBid < 0) return;
  if (!guideMask) guideMask = GuidePointer::Show();
  if (!guideMask) return;
  auto point = [this](Ptr<Node>& place, Node* found) {
    // Each place is pointed at once, when first found. If both turn up in the same step, the card
    // comes second and is the one pointed at last.
    if (place || !found) return;
    place = found;
    guideMask->PointAt(found);
  };
  if (!layerHole) point(layerHole, GetTableItemTrans(targetBid));
  if (!hole) point(hole, GetBuildingTrans(targetBid));
}

}  // namespace game
