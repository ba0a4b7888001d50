/*
 * Gives the selling screens their common steps: looking up a product's seed, listening for
 * purchases, the notices, and the requests about catalogue and month card. TakeCatalogue fills
 * MainData::products, which IAPManager::Init reads, so the catalogue has to be there before
 * ListenToPurchases. SeedOf goes through MainData::role and needs a player.
 */
#include "shop/payment/buyer.h"

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "data/rules/month_card.h"
#include "data/seeds/items.h"
#include "engine/log.h"
#include "login/accounts/account.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "platform/device.h"
#include "ui/boxes/info_box.h"

namespace game {

void BriefWait::Show(float seconds) {
  if (node) return;
  node = UIManager::AddWaittingUI();
  if (seconds <= 0) return;
  // The delayed call keeps its own pointer, so it removes just the spinner it was started for,
  // even if Hide and another Show came in between.
  GameUtil::RunDelay(seconds, [shown = node] {
    if (shown) UIManager::RemoveUI(shown.Get());
  });
}

void BriefWait::Hide() {
  if (node) UIManager::RemoveUI(node.Get());
  node = nullptr;
}

Ref<SD_Product> SeedOf(const Product& product) {
  return MainData::role->GetProductSeed(product.id);
}

void ListenToPurchases(PurchaseListener* screen) {
  // Init appends without looking for duplicates; removing first keeps the screen in the list once.
  IAPManager::Instance().RemoveListener(screen);
  IAPManager::Instance().Init(screen);
}

bool IsMonthCard(const Product& product) {
  Ref<SD_Product> seed = SeedOf(product);
  return seed && seed->skinId == MonthCardRules::kSkin;
}

Ref<Product> FindMonthCard(const StoreController& controller) {
  for (const Ref<Product>& product : controller.Available()) {
    if (IsMonthCard(*product)) return product;
  }
  return nullptr;
}

bool IsGuest() {
  // No account at all counts as not being a guest, and then no notice appears.
  if (!MainData::curAccount || !MainData::curAccount->IsGuest()) return false;
  InfoBox::Notice(Lng::GetText("UI.游客充值提示"));
  return true;
}

void TellNotPaid(PurchaseFailure reason) {
  LogInfo("OnPurchaseFailed:", int(reason));
  InfoBox::Notice(Lng::GetText("UI.没有支付"));
}

void TakeCatalogue(GameCmdContext& reply) {
  auto products = BonUtil::ToObj<List<Ref<SD_Product>>>(reply.response["paylist"]);
  // An empty list leaves the earlier catalogue in place.
  if (products.Count() > 0) MainData::products = products;
}

void AskForMonthCard(std::function<void(GameCmdContext&)> answered) {
  Ask(New<UL_villagecp_mcard_buyMonth>(MainData::payBP, nullptr, 0, nullptr, platform::Device::kBundleId),
      std::move(answered), {.on = On::AnyReply});
}

}  // namespace game
