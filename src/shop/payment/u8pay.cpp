/*
 * Sells products through the channel's SDK. Purchase first makes sure of a channel user, then has
 * the game server make an order, then gives that order to the SDK and reports the result to the
 * StoreController. Each step is a callback of the one before, and they share one waiting panel. A
 * failure before the payment step ends in the same refusal.
 */
#include "shop/payment/u8pay.h"

#include "core/game_util.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "engine/log.h"
#include "login/channel/sdk_interface.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"

namespace game {

U8PayPurchasingModule& U8PayPurchasingModule::Instance() {
  // Created on first use and never deleted, so references to the module and its store hold until
  // the program ends.
  static auto* instance = new U8PayPurchasingModule;
  return *instance;
}

void U8Pay::RetrieveProducts(const List<Ref<Product>>& products) {
  // The result isn't needed here: a product without a catalogue row stays unavailable, and the
  // controller filters it out.
  for (const Ref<Product>& product : products) DescribeByCatalogue(*product);
  callback->OnProductsRetrieved();
}

static void Stop(const Ptr<Node>& waiting) {
  // Several paths may call this for the same panel: the delay, the payment result and a refusal.
  // The Ptr tells whether it is still there.
  if (waiting) UIManager::RemoveUI(waiting.Get());
}

// A player with a saved account has not logged in to the channel yet. A login that fails or never ends
// doesn't count.
static void NeedChannelUser(std::function<void(bool isKnown)> then) {
  constexpr float kPatience = 30;
  U8SDKInterface* sdk = U8SDKInterface::Instance();
  // Already logged in: `then` runs at once, before this function returns.
  if (sdk->user && sdk->user->isSuc) return then(true);
  // Shared by the login's answer and the timeout. Whichever comes first takes the function out and
  // leaves an empty one, so `then` runs once and the latecomer finds nothing to call.
  auto waiting = std::make_shared<std::function<void(bool)>>(std::move(then));
  auto end = [waiting](bool isKnown) {
    if (auto then = std::exchange(*waiting, {})) then(isKnown);
  };
  sdk->LoginMeanwhile([sdk, end](const Ref<U8LoginResult>& user) {
    // Done even when the login succeeds after the 30 seconds are over. This purchase has been
    // refused by then, but later requests use the channel's id.
    if (user->isSuc) MainData::payBP = Concat(sdk->GetChannelID());
    end(user->isSuc);
  });
  GameUtil::RunDelay(kPatience, [end] { end(false); });
}

void U8Pay::Purchase(const Ref<Product>& product) {
  // Held by the callbacks, so the report goes to the controller that was set when the purchase
  // began, even if Initialize sets another one meanwhile.
  Ref<StoreController> report = callback;
  if (!product->availableToPurchase)
    return report->OnPurchaseFailed(product, PurchaseFailure::ProductUnavailable, "未找到商品");
  Ptr<Node> waiting = UIManager::AddWaittingUI();
  auto refused = [report, product, waiting] {
    Stop(waiting);
    report->OnPurchaseFailed(product, PurchaseFailure::SignatureInvalid, "下单错误");
  };
  auto ordered = [report, product, waiting, refused](GameCmdContext& ctx) {
    // The request is sent with On::AnyReply, so refusals by the server arrive here too and must be
    // sorted out by code.
    if (ctx.code != 0) return refused();
    auto order = BonUtil::ToObj<Ref<U8PayParams>>(ctx.response["orderInfo"].AsBonDocument());
    // Without usable order data the SDK still gets an object, since the pointer is dereferenced
    // below.
    if (!order) order = New<U8PayParams>();
    GameUtil::RunDelay(3, [waiting] { Stop(waiting); });  // the channel shows its own dialog by then
    // The callback holds the order because its extension and orderID become the receipt and
    // transaction id once the payment is through.
    U8SDKInterface::Instance()->Pay(*order, [report, product, waiting, order](bool isPaid) {
      LogInfo("PayResult: ", isPaid);
      Stop(waiting);
      if (isPaid)
        report->OnPurchaseSucceeded(product, order->extension, order->orderID);
      else
        report->OnPurchaseFailed(product, PurchaseFailure::Unknown, "");
    });
  };
  NeedChannelUser([product, refused, ordered](bool isKnown) {
    // The wait for the login can last up to 30 seconds, and the role may be gone by its end.
    if (!isKnown || !MainData::role) return refused();
    U8SDKInterface* sdk = U8SDKInterface::Instance();
    Ask(New<UL_villagecp_pay_getOrderInfo>(Concat(sdk->GetChannelID()), sdk->user->userID, product->storeId),
        ordered, {.on = On::AnyReply, .modal = false});
  });
}

}  // namespace game
