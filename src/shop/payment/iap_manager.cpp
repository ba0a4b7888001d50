/*
 * Stands between the store and the screens that sell. The first Init turns MainData::products into
 * products and starts the store; its answers come back to the manager, and Tell hands them to the
 * listeners. `initing` marks a start under way and `inited` a usable controller; without the
 * latter Buy and Complete do nothing.
 */
#include "shop/payment/iap_manager.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/main_data.h"
#include "data/seeds/items.h"
#include "shop/payment/receipts.h"
#include "shop/payment/u8pay.h"

namespace game {

IAPManager& IAPManager::Instance() {
  static auto* instance = new IAPManager;
  return *instance;
}

void IAPManager::Init(PurchaseListener* listener) {
  constexpr float kPatience = 5;
  // Added before the tests, so a screen that joins during a start hears its outcome.
  listeners.push_back(listener);
  if (initing) return;
  // This tells all the listeners, not just the new one, so OnInitialized must bear being called
  // again.
  if (inited) return OnInitialized(*controller);
  auto products = List<Ref<Product>>::NewEmpty();
  for (const Ref<SD_Product>& row : MainData::products) {
    auto product = New<Product>();
    product->id = row->id;
    product->storeId = row->id_bp;
    products.Add(product);
  }
  initing = true;
  // The timer isn't cancelled after a success; OnInitializeFailed ignores it because `initing` is
  // false by then.
  GameUtil::RunDelay(kPatience, [this] { OnInitializeFailed(PurchaseFailure::TimeOut); });
  Store& store = U8PayPurchasingModule::Instance().Configure();
  // `starting` keeps the new controller alive past a time-out, so that a late success still finds
  // it. `controller` changes only on success.
  starting = New<StoreController>(store, *this, products);
  store.Initialize(starting.Get());
  store.RetrieveProducts(products);
}

void IAPManager::RemoveListener(PurchaseListener* listener) {
  auto found = std::find(listeners.begin(), listeners.end(), listener);
  if (found != listeners.end()) listeners.erase(found);
}

void IAPManager::Buy(const Ref<Product>& product) {
  if (inited) controller->InitiatePurchase(product);
}

void IAPManager::Complete(const Ref<Product>& product) {
  if (inited) controller->ConfirmPendingPurchase(product);
}

template <class Call>
void IAPManager::Tell(Call call) {
  // Walks over a copy, because a call may add or remove listeners. One removed by an earlier call
  // is skipped, as its pointer may no longer be good. A call that returns true ends the round.
  auto all = listeners;
  for (PurchaseListener* listener : all) {
    if (std::find(listeners.begin(), listeners.end(), listener) == listeners.end()) continue;
    if (call(*listener)) return;
  }
}

// A success after the time-out still counts.
void IAPManager::OnInitialized(StoreController& ready) {
  initing = false;
  inited = true;
  controller = &ready;
  // The comma makes the result false, so the round goes on to the next listener.
  Tell([&](PurchaseListener& listener) { return listener.OnInitialized(ready), false; });
}

void IAPManager::OnInitializeFailed(PurchaseFailure reason) {
  if (!initing) return;
  initing = inited = false;
  Tell([&](PurchaseListener& listener) { return listener.OnInitializeFailed(reason), false; });
}

PurchaseListener::Result IAPManager::ProcessPurchase(const Ref<Product>& product) {
  if (listeners.empty() && MainData::role) {  // paid after the last selling screen was closed
    DeliverReceipt(product, [product] { Instance().Complete(product); });
  }
  // Stays Pending when nobody listens. A listener that answers Complete ends the round; after any
  // other answer the next one is asked too.
  Result result = Pending;
  Tell([&](PurchaseListener& listener) {
    result = listener.ProcessPurchase(product);
    return result == PurchaseListener::Complete;
  });
  return result;
}

void IAPManager::OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) {
  Tell([&](PurchaseListener& listener) { return listener.OnPurchaseFailed(product, reason), false; });
}

}  // namespace game
