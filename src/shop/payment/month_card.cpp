/*
 * Sells the month card in two panels and, in MoonCardBuyNewUI, hands out its daily gift. That
 * panel asks the server how the card stands, then loads the catalogue, and only then starts
 * listening to purchases; MoonCardBuyUI goes straight to listening. The store's answer arrives in
 * OnInitialized, which fills p2, and the buy buttons do nothing until then. A payment comes back
 * through ProcessPurchase, which sends the receipt and confirms the purchase once the server has
 * booked it. Replies can outlast a panel, so the callbacks hold a Ptr and test it before touching
 * the panel.
 */
#include "shop/payment/month_card.h"

#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/items.h"
#include "engine/draw/text.h"
#include "engine/log.h"
#include "engine/widgets/button.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "platform/device.h"
#include "shop/payment/receipts.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"

namespace game {

REGISTER(MoonCardBuyNewUI, "MoonCardBuyNewUI")
REGISTER(MoonCardBuyUI, "MoonCardBuyUI")
SCREEN(MoonCardBuyNewUI, [](const Argument&) { MoonCardBuyNewUI::Show({}); })
// Once the server has said how the player's card stands.
SCREEN(MonthCardNews, [](const Argument&) {
  // The panel opens only on a code of zero or less; a positive code leaves the player where they
  // were.
  AskForMonthCard([](GameCmdContext& ctx) {
    if (ctx.code <= 0) MoonCardBuyNewUI::Show({});
  });
})

using Way = UIManager::PopHideViewType;

// From this many days on, both panels switch their buy button off.
constexpr int kMostDays = 150;

int MonthCardDaysLeft() {
  int seconds = MainData::role->mymcard_EX()->endTime - MainData::ServerTimeInt();
  // Rounds up, so one second left gives 1 day, exactly kDay gives 1, and kDay + 1 gives 2. An
  // expired card gives 0 instead of a negative count.
  return seconds > 0 ? (seconds + kDay - 1) / kDay : 0;
}

// --- the card and its gift ---

void MoonCardBuyNewUI::Show(std::function<void()> onComplete) {
  // When AddUI yields no panel, onComplete is dropped without being called.
  if (Node* panel = UIManager::AddUI("UI/MoonCard/MoonCardBuyNewUI", Way::上下浮动))
    panel->Get<MoonCardBuyNewUI>()->SetData(std::move(onComplete));
}

void MoonCardBuyNewUI::OnClose() {
  // The callback runs while the panel still exists; removal comes last.
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void MoonCardBuyNewUI::Started() {
  newDay.Add({this, &MoonCardBuyNewUI::Refresh});  // brings the next gift
}

void MoonCardBuyNewUI::Enabled() {
  Ptr<MoonCardBuyNewUI> self = this;
  AskForMonthCard([self](GameCmdContext& ctx) {
    // Catalogue and purchase setup wait for this answer, because Refresh reads the card's end time
    // and today's gift from the role.
    if (ctx.code <= 0 && self) self->SendGetInfoGSHttp();
  });
}

// Used both on opening and after a purchase. The reply goes through TakeCatalogue before `then`
// runs, so `then` can rely on the new catalogue.
void MoonCardBuyNewUI::Reload(std::function<void()> then) {
  auto loaded = [then](GameCmdContext& ctx) {
    TakeCatalogue(ctx);
    then();
  };
  Ask(New<UL_villagecp_mcard_getInfo>(MainData::payBP, platform::Device::kBundleId), loaded);
}

void MoonCardBuyNewUI::SendGetInfoGSHttp() {
  Ptr<MoonCardBuyNewUI> self = this;
  Reload([self] {
    if (!self) return;
    // InitIAP puts up the wait, while Refresh already draws the card's state; the price of the
    // card isn't needed for that.
    self->InitIAP();
    self->Refresh();
  });
}

void MoonCardBuyNewUI::InitIAP() {
  wt.Show(1);
  // Leads to OnInitialized or OnInitializeFailed, and each of them hides the wait shown above.
  ListenToPurchases(this);
}

void MoonCardBuyNewUI::OnInitialized(StoreController& controller) {
  LogInfo("OnInitialized");
  wt.Hide();
  p2 = FindMonthCard(controller);
  // The store may be ready and still not list the card. p2 is then empty and On购买 returns early.
  if (p2) Refresh();
}

void MoonCardBuyNewUI::OnInitializeFailed(PurchaseFailure reason) {
  LogInfo("OnInitializeFailed: ", int(reason));
  wt.Hide();
}

void MoonCardBuyNewUI::Refresh() {
  const Ref<TD_MoonCard>& card = MainData::role->mymcard_EX();
  int left = card->endTime - MainData::ServerTimeInt();
  bool isTaken = card->Is今日已领取(), isValid = card->Is有效();
  // Compared in seconds: with 150 full days left the button goes off, with one second less it is
  // left as it was.
  if (left >= kMostDays * kDay) btn购买->interactable = false;
  // Three cases: no valid card shows no taken mark and a dead gift button; a valid card with
  // today's gift open enables the button; after taking it, the mark shows and the button is off.
  btn已领取->SetActive(isValid && isTaken);
  btn领取->interactable = isValid && !isTaken;
  // Integer division plus one counts the started day: half a day left gives 0 + 1 = 1.
  text_月卡剩余天数->SetText(isValid ? Replace(Lng::GetText("UI.兽神勋章剩余N天"), "$0", left / kDay + 1)
                                     : "您还未购买兽神勋章");
}

void MoonCardBuyNewUI::On领取() {
  Ptr<MoonCardBuyNewUI> self = this;
  // Only the redraw needs the panel. The message and the daily task's progress must go through
  // even if the player has closed it meanwhile.
  auto taken = [self] {
    InfoBox::Show("获得50钻石", 1.2f, InfoBox::BgColor::黑, InfoBox::Icon::钻石);
    if (self) self->Refresh();
    MainData::role->UpdateDailyTaget("mcard", 1);
  };
  Ask(New<UL_villagecp_mcard_getReward>(), taken);
}

void MoonCardBuyNewUI::On购买() {
  if (IsGuest() || !p2) return;
  // Stays up until ProcessPurchase or OnPurchaseFailed hides it.
  wt.Show(1);
  IAPManager::Instance().Buy(p2);
}

void MoonCardBuyNewUI::OnPurchaseFailed(const Ref<Product>&, PurchaseFailure reason) {
  wt.Hide();
  TellNotPaid(reason);
}

PurchaseListener::Result MoonCardBuyNewUI::ProcessPurchase(const Ref<Product>& product) {
  wt.Hide();
  Ptr<MoonCardBuyNewUI> self = this;
  DeliverReceipt(product, [self, product] {
    // Confirmed before the panel is tested: a booked purchase has to be finished at the store
    // whether or not anyone still looks at it.
    IAPManager::Instance().Complete(product);
    if (!self) return;
    // Another round trip to the server, so the panel is tested again inside.
    self->Reload([self] {
      if (self) self->Refresh();
    });
  });
  // The server hasn't answered yet at this point. Returning Complete would make the controller
  // confirm the payment at once, before it is booked.
  return Pending;
}

// --- the older screen ---

void MoonCardBuyUI::Show(std::function<void()> onComplete) {
  if (Node* panel = UIManager::AddUI("UI/MoonCard/MoonCardBuyUI", Way::上下浮动))
    panel->Get<MoonCardBuyUI>()->SetData(std::move(onComplete));
}

void MoonCardBuyUI::OnClose() {
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void MoonCardBuyUI::InitIAP() {
  wt.Show(3);
  ListenToPurchases(this);
}

void MoonCardBuyUI::OnInitialized(StoreController& controller) {
  LogInfo("OnInitialized");
  wt.Hide();
  p2 = FindMonthCard(controller);
  if (p2) Refresh();
}

void MoonCardBuyUI::OnInitializeFailed(PurchaseFailure reason) {
  LogInfo("OnInitializeFailed: ", int(reason));
  wt.Hide();
}

void MoonCardBuyUI::Refresh() {
  // Needs p2, which is dereferenced unchecked; OnInitialized calls this only after finding the
  // card.
  int diamonds = SeedOf(*p2)->FBMoney;
  text提示->SetText(Replace(Lng::GetText("UI.月卡说明"), "$0", diamonds));
  textFbmoney->SetText(Concat("+", diamonds));
  textDay->SetText(Concat("+30", Lng::GetText("UI.天")));
  textRMB->SetText(p2->price);
  // Counts started days, so 149 days and one second already make 150 and switch the button off.
  if (MonthCardDaysLeft() >= kMostDays) btn购买->interactable = false;
}

void MoonCardBuyUI::On购买() {
  if (!p2) return;
  wt.Show(0);
  IAPManager::Instance().Buy(p2);
}

void MoonCardBuyUI::OnPurchaseFailed(const Ref<Product>&, PurchaseFailure reason) {
  wt.Hide();
  TellNotPaid(reason);
}

PurchaseListener::Result MoonCardBuyUI::ProcessPurchase(const Ref<Product>& product) {
  wt.Hide();
  Ptr<MoonCardBuyUI> self = this;
  DeliverReceipt(product, [self, product] {
    IAPManager::Instance().Complete(product);
    // Closing through OnClose also runs onComplete, so whoever opened the screen hears of it after
    // the booking.
    if (self) self->OnClose();
  });
  return Pending;
}

}  // namespace game
