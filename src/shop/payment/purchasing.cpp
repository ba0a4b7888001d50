/*
 * Stands between a store and the listener waiting for its outcome. The store fills in the products
 * and reports back; the controller turns that into success or failure for the listener, and packs
 * a payment into the one receipt format that is sent on. The listener's return value decides
 * whether the payment is confirmed at once or later through ConfirmPendingPurchase.
 * DescribeByCatalogue fills in a product from the game's own catalogue.
 */
#include "shop/payment/purchasing.h"

#include <cstdio>

#include "core/bon/bon.h"
#include "core/main_data.h"
#include "data/seeds/items.h"
#include "engine/log.h"

namespace game {

REGISTER(Product, "Product")

StoreController::StoreController(Store& store, PurchaseListener& listener, List<Ref<Product>> products)
    : store(store), listener(listener), products(std::move(products)) {}

List<Ref<Product>> StoreController::Available() const {
  // Builds a new list on each call, so callers may change it without touching the controller's
  // products.
  auto available = List<Ref<Product>>::NewEmpty();
  for (const Ref<Product>& product : products) {
    if (product->availableToPurchase) available.Add(product);
  }
  return available;
}

void StoreController::OnProductsRetrieved() {
  // One available product is enough to start; the listener then asks Available or Products for
  // what it wants.
  if (Available().Count() == 0)
    listener.OnInitializeFailed(PurchaseFailure::NoProducts);
  else
    listener.OnInitialized(*this);
}

void StoreController::OnPurchaseSucceeded(const Ref<Product>& product, const String& receipt,
                                          const String& transactionId) {
  // A missing value becomes an empty text, so the JSON always carries a string for the transaction
  // and the payload.
  auto text = [](const String& value) { return value.IsNone() ? String("") : value; };
  BonDocument wrapped{
      {"Store", store.Name()}, {"TransactionID", text(transactionId)}, {"Payload", text(receipt)}};
  product->transactionId = transactionId;
  // Must be set before ProcessPurchase, since the listener delivers the receipt from the product
  // itself.
  product->receipt = wrapped.ToJsonString();
  // Pending leaves the transaction open at the store until the listener confirms it.
  if (listener.ProcessPurchase(product) == PurchaseListener::Complete) ConfirmPendingPurchase(product);
}

void StoreController::OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason,
                                       const String& message) {
  if (!message.IsEmpty()) LogInfo(product->id, ": ", message);
  listener.OnPurchaseFailed(product, reason);
}

bool DescribeByCatalogue(Product& product) {
  for (const Ref<SD_Product>& row : MainData::products) {
    if (row->id != product.id) continue;
    char amount[32];
    std::snprintf(amount, sizeof amount, "%.2f", double(row->price));
    // A price of 6 with no unit in the row reads "6.00元"; a unit in the row replaces the 元.
    product.price = Concat(amount, row->priceUnit.IsEmpty() ? String("元") : row->priceUnit);
    product.title = MainData::GetIdentifyName(row->skinId);
    product.description = row->desc;
    product.currency = "RMB";
    product.amount = row->price;
    // Assigns and returns true in one step. A product without a matching row is left untouched,
    // its availability included.
    return product.availableToPurchase = true;
  }
  return false;
}

}  // namespace game
