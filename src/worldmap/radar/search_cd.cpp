/*
 * Counts down the radar's rest and offers the ways to end it early. The end time lies in the
 * player's myCatch; Frame turns it into a clock and buttons, and 询问清除CD opens a plain confirmation
 * while the rest is short enough to be free, otherwise a choice of diamonds or coupon. Both end in
 * 清除CD, which reads the time again before it asks the server.
 */
#include "worldmap/radar/search_cd.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/catching.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "data/seeds/time_price.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "worldmap/map_screen.h"

namespace game {

REGISTER(SearchCDTime, "SearchCDTime")
REGISTER(MapUI_MessageBox, "MapUI_MessageBox")

int SearchCDTime::免费冷却时间() {
  return MainData::sd_allseeds()->freeCDTime();
}

int SearchCDTime::GetLeftCDSecond() {
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  if (!found) return 0;
  int left = found->cdEndTime - MainData::ServerTimeInt();
  // Reading the time also drops the red mark once the end has passed, so Frame and CanSearch call
  // this before they look at cdIsRed.
  if (left < 0) found->cdIsRed = false;
  return std::max(0, left);
}

void SearchCDTime::Frame() {
  if (!MainData::role) return;
  int left = GetLeftCDSecond();
  But_ClearCD->SetActive(left > 0);
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  String time = TimeUtil::GetTimeText_HHMMSS(left);
  Txt_CDTime->SetText(found && found->cdIsRed ? Concat("<color=#FF0000FF>", time, "</color>") : time);
  免费清除冷却时间->SetActive(免费冷却时间() >= left);
}

static int Price(int left) {
  return SD_TimeFBPrice::getRadarTimeCost(left);
}

bool SearchCDTime::CanSearch() {
  int left = GetLeftCDSecond();
  const Ref<TD_Catch>& found = MainData::role->myCatch;
  // A running clock alone doesn't forbid a search; only a red one does, and then a short rest, a
  // coupon or enough diamonds will do.
  return !found || !found->cdIsRed || left <= 免费冷却时间() || MainData::role->Get冷却券数量() > 0 ||
         MainData::role->FBMoney >= Price(left);
}

void SearchCDTime::询问清除CD() {
  int left = GetLeftCDSecond();
  if (免费冷却时间() < left) {
    std::function<void()> coupon;
    // An empty function tells the dialog that there is no coupon to offer.
    if (MainData::role->Get冷却券数量() > 0) coupon = [] { 清除CD(Coupon); };
    MapUI_MessageBox::Show([] { 清除CD(Diamonds); }, Price(left), coupon);
    return;
  }
  MessageBox::Show(
      Lng::GetText("UI.清除冷却时间"), Lng::GetText("UI.免费清除冷却时间提示"), [] { 清除CD(Free); }, [] {},
      Lng::GetText("UI.清除"), Lng::GetText("UI.取消"));
}

// The reply brings the new time; the coupon is not in it.
static void UseCoupon() {
  auto& stuff = MainData::role->myGiftStuff;
  int id = SD_AllSeeds2::冷却券Id;
  if (stuff.Has(id)) stuff.Set(id, std::max(0, stuff.Get(id) - 1));
  if (SubScreen_Map::instance) SubScreen_Map::instance->刷新冷却券();
}

void SearchCDTime::清除CD(int type) {
  int left = GetLeftCDSecond();
  // The rest may have run out while a dialog was open; then nothing is sent and nothing is paid.
  if (left < 1 || type < Free || type > Coupon) return;
  // The price is that of the time left now, not the one the dialog showed.
  if (type == Diamonds && !MessageBox::Show满足钻石(Price(left))) return;
  Ask(New<UL_villagecp_catch2_clearcd>(type == Coupon ? SD_AllSeeds2::冷却券Id : 0, type == Free), [type] {
    if (type == Coupon) UseCoupon();
  });
}

// --- the choice ---

constexpr auto kFloating = UIManager::PopHideViewType::上下浮动;

Node* MapUI_MessageBox::Show(Action diamonds, int price, Action coupon) {
  Node* panel = UIManager::AddUI(UIPATH, kFloating);
  if (!panel) return nullptr;
  panel->SetName("MapUI_MessageBox");
  panel->Get<MapUI_MessageBox>()->SetData(std::move(diamonds), price, std::move(coupon));
  return panel;
}

void MapUI_MessageBox::SetData(Action diamonds, int price, Action coupon) {
  钻石清除冷却时间 = std::move(diamonds);
  冷却券清除冷却时间 = std::move(coupon);
  title->SetText(Lng::GetText("Map.清除冷却"));
  text钻石->SetText(Replace(Lng::GetText("Map.钻石清除冷却"), "$0", price));
  text冷却券->SetText(Lng::GetText("Map.冷却券清除冷却"));
  bool hasCoupon = bool(冷却券清除冷却时间);
  text冷却券->Owner().SetActive(hasCoupon);
  toggle_冷却券->Owner().SetActive(hasCoupon);
  toggle_冷却券->SetOn(hasCoupon);
  // Just one toggle starts switched on: the coupon if there is one, else the diamonds.
  toggle_钻石->SetOn(!hasCoupon);
}

void MapUI_MessageBox::Btn_OK() {
  // This refers to a member of the panel, so the panel is removed only after the call.
  const Action& chosen = toggle_钻石->isOn ? 钻石清除冷却时间 : 冷却券清除冷却时间;
  if (chosen) chosen();
  Btn_关闭();
}

void MapUI_MessageBox::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), kFloating);
}

}  // namespace game
