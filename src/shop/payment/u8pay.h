// The store that sells through the channel: the game server makes the order, the channel takes the payment.
#pragma once

#include "shop/payment/purchasing.h"

namespace game {

class U8Pay : public Store {
 public:
  static constexpr const char* kName = "U8Pay";
  const char* Name() const override { return kName; }
  void Initialize(StoreController* controller) override { callback = controller; }
  void RetrieveProducts(const List<Ref<Product>>& products) override;
  void Purchase(const Ref<Product>& product) override;

 private:
  Ref<StoreController> callback;
};

class U8PayPurchasingModule {
 public:
  static U8PayPurchasingModule& Instance();
  Store& Configure() { return u8pay; }

 private:
  U8Pay u8pay;
};

}  // namespace game
