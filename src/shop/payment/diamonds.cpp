/*
 * Fills the page of diamonds and follows a purchase from the tap to the delivered receipt. Started
 * makes sure of the catalogue, InitIAP begins to listen, OnInitialized builds the rows, and
 * ProcessPurchase sends the receipt and completes the purchase once it is delivered. The page can
 * be gone when an answer comes, so the callbacks hold a Ptr to it and test that first. The VIP bar
 * is separate from all this and is redrawn by Refresh.
 */
#include "shop/payment/diamonds.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/items.h"
#include "data/seeds/server_config.h"
#include "data/seeds/vip.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "shop/payment/month_card.h"
#include "shop/payment/receipts.h"
#include "shop/payment/vip.h"

namespace game {

REGISTER(BuyDiamondListItemData, "BuyDiamondListItemData")
REGISTER(BuyDiamondListItemUI, "BuyDiamondListItemUI")
REGISTER(BuyDiamondUI, "BuyDiamondUI")

static bool IsClosed() {
  return MainData::sd_allseeds2->pay_充值功能尚未开启();
}

// --- opening ---

void BuyDiamondUI::Started() {
  加载提示->Owner().SetActive(true);
  if (IsClosed())
    加载提示->SetText(Lng::GetText("UI.充值功能尚未开启"));
  else
    Init();
}

void BuyDiamondUI::Enabled() {
  // Refresh uses the role without testing it, so the test has to be here.
  if (MainData::role) Refresh();
}

void BuyDiamondUI::Destroyed() {
  // The manager keeps plain pointers; one left behind would be called after the page is gone.
  IAPManager::Instance().RemoveListener(this);
}

void BuyDiamondUI::Init() {
  if (!MainData::role) return;
  // With a catalogue at hand listening starts at once. Otherwise the loading text stays until
  // OnInitialized has rows to show.
  if (MainData::products) {
    InitIAP();
    加载提示->Owner().SetActive(false);
    return;
  }
  Ptr<BuyDiamondUI> self = this;
  auto loaded = [self](GameCmdContext& ctx) {
    TakeCatalogue(ctx);
    if (self && MainData::products) self->InitIAP();
  };
  Ask(New<UL_villagecp_pay_paylist>(platform::Device::kBundleId, MainData::payBP), loaded);
}

void BuyDiamondUI::InitIAP() {
  // Asked again here because this also runs after the catalogue's answer and when the month card's
  // screen closes.
  if (!IsClosed()) ListenToPurchases(this);
}

void BuyDiamondUI::OnInitialized(StoreController& controller) {
  LogInfo("OnInitialized");
  bool hasMonthCard = MainData::role->Enable()->月卡()->Enabled();
  auto rows = List<Ref<BuyDiamondListItemData>>::NewEmpty();
  for (const Ref<Product>& product : controller.Available()) {
    if (!hasMonthCard && IsMonthCard(*product)) continue;
    auto row = New<BuyDiamondListItemData>();
    row->data = product;
    rows.Add(row);
  }
  ps = rows;
  // With nothing to sell the list isn't touched and the loading text, if still shown, stays.
  if (ps.Count() == 0) return;
  list->SetDataSource(ps);
  加载提示->Owner().SetActive(false);
}

void BuyDiamondUI::OnInitializeFailed(PurchaseFailure reason) {
  LogInfo("OnInitializeFailed: ", int(reason));
}

// --- how far the next VIP level is ---

void BuyDiamondUI::Refresh() {
  constexpr int kHighest = 10;
  const GD_Role& player = *MainData::role;
  t当前等级->SetText(Concat(player.vipLevel));
  sel月卡图标->interactable =
      MainData::role->Enable()->月卡()->Enabled() && MainData::role->mymcard_EX()->Is有效();
  Vec2 bar = rt经验Mask->Parent()->Size();
  const auto& levels = MainData::sd_allseeds()->VipPrivilege();
  // The row at the current level holds what the next level needs, so a level at or past the
  // table's end has no row to read and counts as the highest.
  if (player.vipLevel >= kHighest || player.vipLevel >= levels.Count()) {
    cs是否满级->SetIdx(1);
    rt经验Mask->SetSize({bar.x, rt经验Mask->Size().y});
    return;
  }
  cs是否满级->SetIdx(0);
  int needed = levels[player.vipLevel]->vipExp;
  // With 150 of 600 the part is 0.25, and a bar 200 wide gets a mask 50 wide; the texts say
  // 150/600 and 450. A need of zero gives a full bar instead of a division by zero.
  float part = needed > 0 ? Clamp(float(player.vipExp) / float(needed), 0, 1) : 1;
  rt经验Mask->SetSize({bar.x * part, rt经验Mask->Size().y});
  t经验值->SetText(Concat(player.vipExp, "/", needed));
  t差多少->SetText(Concat(needed - player.vipExp));
  t下一级->SetText(Concat(player.vipLevel + 1));
}

void BuyDiamondUI::On特权() {
  // Shows the next level's privileges; at level 10 the clamp keeps it at 10.
  VipPrivilegeDescUI::Show(std::clamp(MainData::role->vipLevel + 1, 1, 10));
}

void BuyDiamondUI::Btn_月卡() {
  OpenMonthCard();
}

// Stops listening while that screen is open: both would send the same receipt.
void BuyDiamondUI::OpenMonthCard() {
  IAPManager::Instance().RemoveListener(this);
  Ptr<BuyDiamondUI> self = this;
  MoonCardBuyNewUI::Show([self] {
    if (!self) return;
    // If the store is already running, Init answers at once through OnInitialized, and the rows
    // are built anew.
    self->InitIAP();
    self->Refresh();
  });
}

// --- a row ---

// The first purchase of a month in each range of prices brings more.
static bool IsFirstOfMonth(const SD_Product& seed) {
  const Ref<TD_Pay_MFirst>& bought = MainData::role->myPayMFirst;
  // Without a record nothing was bought this month, so any product is a first one.
  if (!bought) return true;
  constexpr int TD_Pay_MFirst::* kCounts[] = {&TD_Pay_MFirst::L1, &TD_Pay_MFirst::L2, &TD_Pay_MFirst::L3,
                                              &TD_Pay_MFirst::L4, &TD_Pay_MFirst::L5};
  for (int i = 0; i < 5; ++i) {
    // A product with pLv "L3" matches at `i` = 2 and is a first purchase while the count in L3 is
    // 0. A pLv outside L1 to L5 gets no hint.
    if (seed.pLv == String(Concat("L", i + 1))) return (*bought).*kCounts[i] == 0;
  }
  return false;
}

void BuyDiamondListItemUI::Refresh() {
  const Product& product = *data->data;
  t商品名->SetText(product.title);
  t商品描述->SetText(product.description);
  if (t商品描述2) t商品描述2->SetText(product.description);
  t价格->SetText(product.price);
  Ref<SD_Product> seed = SeedOf(product);
  // Hidden before the test for a seed, so that a row without one doesn't keep the hint of an
  // earlier Refresh.
  每月首次购买提示->SetActive(false);
  if (!seed) return;
  icon->SetName(Concat(seed->skinId));
  ActivityTimeInfo campaign = MainData::sd_allseeds2->activityTimeInfo_每月首次购买();
  int now = MainData::ServerTimeInt();
  // Both the first and the last second belong to the campaign.
  bool isOpen = now >= campaign.startTime && now <= campaign.endTime;
  每月首次购买提示->SetActive(isOpen && seed->mFirstExFB > 0 && IsFirstOfMonth(*seed));
  text每月首次购买->SetText(Replace(Lng::GetText("UI.首次购买商品"), "$0", seed->mFirstExFB));
}

// --- buying ---

void BuyDiamondUI::On买钻石(BuyDiamondListItemUI* row) {
  if (IsClosed() || IsGuest()) return;
  auto* item = As<BuyDiamondListItemData>(row->Data());
  if (!item || !item->data) return;
  // The month card is sold on its own screen, so its row opens that instead of buying.
  if (IsMonthCard(*item->data)) return OpenMonthCard();
  // Shown before Buy, so that an answer given from within Buy already finds a spinner to hide. It
  // goes by itself after a second.
  wt.Show(1);
  IAPManager::Instance().Buy(item->data);
}

void BuyDiamondUI::OnPurchaseFailed(const Ref<Product>&, PurchaseFailure reason) {
  wt.Hide();
  TellNotPaid(reason);
}

PurchaseListener::Result BuyDiamondUI::ProcessPurchase(const Ref<Product>& product) {
  wt.Hide();
  Ptr<BuyDiamondUI> self = this;
  DeliverReceipt(product, [self, product] {
    // Comes before the test of `self`: a delivered purchase must be completed even when the page
    // has been closed.
    IAPManager::Instance().Complete(product);
    if (!self) return;
    // The purchase may have used up a first of the month, so the rows have to be drawn again.
    for (const Ref<BuyDiamondListItemData>& row : self->ps) row->SetDirty(true);
    self->Refresh();
  });
  // The receipt is still on its way; the callback above completes the purchase later.
  return Pending;
}

}  // namespace game
