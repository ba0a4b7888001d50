/*
 * Lists the seeds that are on offer, ordered by level, and sows the tapped one in the field the
 * list was opened for. Show opens the panel, hands it the field and fills the list. A row draws
 * itself from its seed and passes its tap to the view, which marks that row and calls the field's
 * Plant. Close goes along as the callback, so the list stays open until the sowing has been
 * accepted.
 */
#include "village/buildings/crop_list.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "village/buildings/farm.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(CropListItem, "CropListItem")
REGISTER(CropListView, "CropListView")
SCREEN(CropListView,
       [](const Argument& field) { CropListView::Show(As<BuildingLogic_Farm>(field.AsObject())); })

static String GrowthTime(int seconds) {
  // Only the largest unit is shown and the rest is dropped: 90 seconds read as 1 minute, 5400
  // seconds as 1 hour.
  if (seconds < 60) return Concat(seconds, Lng::GetText("UI.秒"));
  if (seconds < kHour) return Concat(seconds / kMinute, Lng::GetText("UI.分钟"));
  return Concat(seconds / kHour, Lng::GetText("UI.小时"));
}

bool CropListItem::IsLocked() const {
  return MainData::role->level < data->level;
}

void CropListItem::Refresh() {
  // A diamond price of 1 or more replaces the coin price. A locked row shows the level it needs
  // instead, so both currency icons are hidden then.
  bool isLocked = IsLocked(), costsDiamonds = data->FBPrice >= 1;
  trs锁->SetActive(isLocked);
  trs选中->SetActive(!isLocked && isChecked);
  trs普通->SetActive(!isLocked && !isChecked);
  textName->SetText(MainData::GetIdentifyName(data->cId));
  textValue->SetText(isLocked ? GameUtil::多语言替换X级(Concat(data->level))
                              : String(Concat(costsDiamonds ? data->FBPrice : data->price)));
  trsIcon金币->SetActive(!isLocked && !costsDiamonds);
  trsIcon钻石->SetActive(!isLocked && costsDiamonds);
  imgIcon->SetPicture(Res2::Load<Sprite>(Concat("Village/Crop/", data->cId, ".png")));
  String text = Replace(Lng::GetText("Building.种子描述"), "$0", data->outputGoods);
  textInfo->SetText(Replace(text, "$1", GrowthTime(data->growthCycle)));
}

void CropListItem::Callback_ItemClicked() {
  form->Callback_OnCropItemClicked(this);
}

void CropListView::Show(BuildingLogic_Farm* field) {
  if (!field) return;
  Node* panel = UIManager::AddUI("Village/CropView", UIManager::PopHideViewType::上下浮动);
  if (!panel) return;
  auto* view = panel->Get<CropListView>();
  view->field = field;
  view->RefreshBuildingList();
}

void CropListView::RefreshBuildingList() {
  crops = List<Ref<SD_Crop>>::NewEmpty();
  Ref<SD_Crop> last;
  for (const Ref<SD_Crop>& crop : MainData::sd_allseeds()->crops()) {
    if (!crop->isOnline) continue;
    crops.Add(crop);
    if (crop->cId == FarmWorldView::instance->lastCropId) last = crop;
  }
  crops.Sort([](const auto& a, const auto& b) { return a->level < b->level; });
  listView->SetDataSource(crops);
  // Scrolling waits until the sorted list has been handed over, because the row is looked up by
  // its data. Without a matching crop the list stays at its start.
  if (last) listView->ShowData(last.Get());
}

void CropListView::Callback_OnCropItemClicked(CropListItem* item) {
  // All rows are gone through, so that the earlier choice loses its mark. Entries that have no row
  // or no crop at the moment are skipped.
  for (int i = 0; i < crops.Count(); ++i) {
    auto* row = As<CropListItem>(listView->GetItem(i));
    if (!row || !row->Crop()) continue;
    row->isChecked = row == item;
    row->Refresh();
  }
  // A locked seed can still be marked, but it goes no further than that.
  if (item->IsLocked() || !field) return;
  field->Plant(*item->Crop(), Handler<>(this, &CropListView::Close));
}

void CropListView::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

Node* CropListView::GetCropTrans(int cropType, bool scrolls) {
  for (const Ref<SD_Crop>& crop : crops) {
    if (crop->cId != cropType) continue;
    // Scrolls before asking for the row, since a crop out of view may have none. The result is
    // null if the crop isn't offered or has no row.
    if (scrolls) listView->ShowData(crop.Get());
    ListViewItem* row = listView->GetItemByData(crop.Get());
    return row ? &row->Owner() : nullptr;
  }
  return nullptr;
}

}  // namespace game
