// Purchases with real money: products, the store that sells them, and who waits for the outcome.
//
// A store says which products it knows, takes the payment, and reports. What was paid stays pending until it
// is confirmed: that is when the game server has booked it.
#pragma once

#include <vector>

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

enum class PurchaseFailure {
  TimeOut = -1,
  NoProducts = 1,
  ProductUnavailable = 2,
  SignatureInvalid = 3,
  PaymentDeclined = 5,
  Unknown = 7
};

class Product : public Object {
  TYPE(Product, Object)
  String id;       // in the game's catalogue
  String storeId;  // at the store
  String price;    // as the player reads it, "6.00元"
  String title, description, currency;
  float amount = 0;
  String transactionId;
  String receipt;                    // JSON for the game server: Store, TransactionID, Payload
  bool availableToPurchase = false;  // the store has described it
};

class StoreController;

class Store {
 public:
  virtual ~Store() = default;
  virtual const char* Name() const = 0;
  virtual void Initialize(StoreController* callback) = 0;
  // Fills in the products that it sells, and reports; maybe later.
  virtual void RetrieveProducts(const List<Ref<Product>>& products) = 0;
  virtual void Purchase(const Ref<Product>& product) = 0;
  virtual void FinishTransaction(const Ref<Product>&) {}
};

class PurchaseListener {
 public:
  enum Result { Complete, Pending };
  virtual ~PurchaseListener() = default;
  virtual void OnInitializeFailed(PurchaseFailure reason) = 0;
  virtual Result ProcessPurchase(const Ref<Product>& product) = 0;
  virtual void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) = 0;
  virtual void OnInitialized(StoreController& controller) = 0;
};

class StoreController : public Object {
 public:
  StoreController(Store& store, PurchaseListener& listener, List<Ref<Product>> products);
  const List<Ref<Product>>& Products() const { return products; }
  List<Ref<Product>> Available() const;
  void InitiatePurchase(const Ref<Product>& product) { store.Purchase(product); }
  void ConfirmPendingPurchase(const Ref<Product>& product) { store.FinishTransaction(product); }

  // For the store, on the main thread.
  void OnProductsRetrieved();
  void OnPurchaseSucceeded(const Ref<Product>& product, const String& receipt, const String& transactionId);
  void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason, const String& message);

 private:
  Store& store;
  PurchaseListener& listener;
  List<Ref<Product>> products;
};

// What the game's own stores know of a product: its row in the catalogue. False when there is none.
bool DescribeByCatalogue(Product& product);

}  // namespace game
