#include "shop/payment/u8pay.h"

#include "core/game_util.h"
#include "core/reflect/bon_util.h"
#include "engine/log.h"
#include "login/channel/sdk_interface.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"

namespace game {

U8PayPurchasingModule& U8PayPurchasingModule::Instance() {
  static auto* instance = new U8PayPurchasingModule;
  return *instance;
}

void U8Pay::RetrieveProducts(const List<Ref<Product>>& products) {
  for (const Ref<Product>& product : products) DescribeByCatalogue(*product);
  callback->OnProductsRetrieved();
}

static void Stop(const Ptr<Node>& waiting) {
  if (waiting) UIManager::RemoveUI(waiting.Get());
}

void U8Pay::Purchase(const Ref<Product>& product) {
  Ref<StoreController> report = callback;
  if (!product->availableToPurchase)
    return report->OnPurchaseFailed(product, PurchaseFailure::ProductUnavailable, "未找到商品");
  Ptr<Node> waiting = UIManager::AddWaittingUI();
  auto ordered = [report, product, waiting](GameCmdContext& ctx) {
    if (ctx.code != 0) {
      Stop(waiting);
      return report->OnPurchaseFailed(product, PurchaseFailure::SignatureInvalid, "下单错误");
    }
    auto order = BonUtil::ToObj<Ref<U8PayParams>>(ctx.response["orderInfo"].AsBonDocument());
    if (!order) order = New<U8PayParams>();
    GameUtil::RunDelay(3, [waiting] { Stop(waiting); });  // the channel shows its own dialog by then
    U8SDKInterface::Instance()->Pay(*order, [report, product, waiting, order](bool isPaid) {
      LogInfo("PayResult: ", isPaid);
      Stop(waiting);
      if (isPaid)
        report->OnPurchaseSucceeded(product, order->extension, order->orderID);
      else
        report->OnPurchaseFailed(product, PurchaseFailure::Unknown, "");
    });
  };
  const Ref<U8LoginResult>& user = U8SDKInterface::Instance()->user;
  String channel = Concat(U8SDKInterface::Instance()->GetChannelID());
  Ask(New<UL_villagecp_pay_getOrderInfo>(channel, user ? user->userID : String(""), product->storeId),
      ordered, {.on = On::AnyReply, .modal = false});
}

}  // namespace game
