/*
 * Shows the decorations of the current festival and lets the player claim one. Setting keeps the
 * callback and fills the list from the festival's items. A click on an entry goes through the
 * entry's callback to the form, which makes it curData and tries to claim it at once. If nothing
 * speaks against it, the form opens the Action_Build screen with the building and closes itself.
 * Frame keeps the seconds left in showTime, on which a claim depends.
 */
#include "workshops/souvenirs/souvenirs.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "hud/menu_view.h"
#include "shop/building_picture.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(SouvenirItemData, "SouvenirItemData")
REGISTER(SouvenirForm, "SouvenirForm")
REGISTER(SouvenirFormItem, "SouvenirFormItem")
SCREEN(SouvenirForm, [](const Argument&) { SouvenirForm::Show({}); })

// --- opening ---

void SouvenirForm::Show(Callback closed) {
  if (Node* panel = UIManager::AddUI("UI/Souvenir/SouvenirForm", UIManager::PopHideViewType::上下浮动))
    panel->Get<SouvenirForm>()->Setting(std::move(closed));
}

void SouvenirForm::Setting(Callback closed) {
  callback_closed = std::move(closed);
  ResetTargetView();
  loaded = true;
}

void SouvenirForm::Started() {
  // For a panel that wasn't set up through Show. loaded prevents a second Setting here, which
  // would narrow the content again.
  if (!loaded) Setting({});
}

static Ref<SD_Souvenir> Festival() {
  const auto& times = MainData::sd_allseeds2->openingTime;
  return times ? times->Souvenir : nullptr;
}

void SouvenirForm::Frame() {
  Ref<SD_Souvenir> festival = Festival();
  // 0 stands both for a festival that is over and for none at all, so a claim needs just one test.
  showTime = festival ? std::max(0, festival->End - MainData::ServerTimeInt()) : 0;
}

void SouvenirForm::Close() {
  FarmWorldView* village = FarmWorldView::instance.Get();
  if (auto* menu = village ? As<MenuView>(village->menuView.Get()) : nullptr) menu->Refresh节日纪念品发送();
  if (callback_closed) callback_closed();
  UIManager::RemoveUI(&Owner());
}

// --- what there is ---

static int CountOf(int building) {
  int count = 0;
  for (auto [id, mine] : MainData::role->mybuildings) count += mine->bId == building;
  return count;
}

List<Ref<SouvenirItemData>> SouvenirForm::getDatasource() {
  auto entries = List<Ref<SouvenirItemData>>::NewEmpty();
  Ref<SD_Souvenir> festival = Festival();
  for (int i = 0; festival && i < festival->Items.Count(); ++i) {
    const SD_SouvenirItems& item = *festival->Items[i];
    Ref<SD_Building> building = MainData::sd_allseeds()->buidings_map().Get(item.id);
    // An item without a building seed is left out of the list.
    if (!building) continue;
    auto entry = New<SouvenirItemData>();
    entry->ConstructBuilding(building);
    entry->count可领取 = item.maxNum;
    entry->count已领取 = CountOf(item.id);
    // Claims are counted by the buildings owned now: with a maxNum of 2, one owned leaves the
    // entry open and two close it.
    entry->enabled = entry->count已领取 < item.maxNum;
    entry->callback_ItemClicked =
        Handler<const Ref<SouvenirItemData>&>(this, &SouvenirForm::Callback_ItemClicked);
    entry->selected = i == 0;
    if (i == 0) curData = entry;
    entries.Add(entry);
  }
  return entries;
}

void SouvenirForm::ResetTargetView() {
  constexpr float kEntry = 240;
  constexpr int kPlaces = 3;
  auto entries = getDatasource();
  listViewTarget->SetDataSource(entries);
  // Three places are the full width. A single entry leaves two missing and takes off 480; three or
  // more change nothing. The cut comes off the current size, so it adds up over calls.
  int missing = std::max(0, kPlaces - entries.Count());
  rect_内容->SetSize(rect_内容->Size() - Vec2{kEntry * float(missing), 0});
}

// --- claiming ---

void SouvenirForm::Callback_ItemClicked(const Ref<SouvenirItemData>& data) {
  data->selected = true;
  curData = data;
  Callback_领取();
}

String SouvenirForm::花费判断() const {
  return MainData::role->FBMoney < curData->getFBPrice() ? Lng::GetText("Main.钻石不够") : String();
}

void SouvenirForm::Callback_领取() {
  // Brings showTime up to date, so that the claim is judged by the time of the click and not by
  // the last frame.
  Frame();
  String refusal;
  // The order matters: curData has to be tested before its enabled is read and before 花费判断
  // dereferences it.
  if (showTime == 0)
    refusal = Lng::GetText("Activity.活动已结束");
  else if (!curData)
    return;
  else
    refusal = curData->enabled ? 花费判断() : Lng::GetText("Activity.该纪念品已领取");
  if (!refusal.IsNone()) {
    InfoBox::Notice(refusal);
    return;
  }
  // No diamonds are taken and no count is changed here; the building is only handed on.
  OpenScreen("Action_Build", curData->building.Get());
  Close();
}

// --- an entry ---

void SouvenirFormItem::RefreshUI() {
  constexpr float kScale = 1.2f;
  text_FBMoney->SetText(data->getFBPriceText());
  // Remembers what was drawn, so that Frame redraws once when enabled changes and not all the
  // time.
  backEnabled = data->enabled;
  trsGougou->SetActive(!data->enabled);
  if (Node* picture = ShowBuildingPicture(imgIcon.Get(), data->getSkinId())) picture->SetScale(kScale);
  textName->SetText(MainData::GetIdentifyName(data->getID()));
  textInfo->SetText(Concat("+", data->building->influenceRatio, "%"));
  String count = Replace(Lng::GetText("Activity.已领取数"), "$0", data->count已领取);
  textNum->SetText(Replace(count, "$1", data->count可领取));
}

void SouvenirFormItem::Frame() {
  if (data && data->enabled != backEnabled) RefreshUI();
}

void SouvenirFormItem::Callback_ItemClicked() {
  // Clears the mark on the rows first, the clicked one included. The form's callback then sets
  // selected again on the clicked data, so the reverse order would lose it.
  for (Node* sibling : Owner().Parent()->Children()) {
    auto* row = sibling->Get<SouvenirFormItem>();
    if (!row || !row->data) continue;
    row->data->selected = false;
    row->RefreshUI();
  }
  if (data->callback_ItemClicked) data->callback_ItemClicked(data);
  RefreshUI();
}

}  // namespace game
