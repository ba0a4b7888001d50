// The one manager of purchases: screens that sell something listen here while they are open.
//
//   IAPManager::Instance().Init(this);            // answers with OnInitialized or OnInitializeFailed
//   IAPManager::Instance().Buy(product);          // answers with ProcessPurchase or OnPurchaseFailed
//   IAPManager::Instance().Complete(product);     // once the game server has booked it
//   IAPManager::Instance().RemoveListener(this);  // before the screen goes
#pragma once

#include "shop/payment/purchasing.h"

namespace game {

class IAPManager : public PurchaseListener {
 public:
  static IAPManager& Instance();

  void Init(PurchaseListener* listener);  // MainData::products must be there
  void RemoveListener(PurchaseListener* listener);
  void Buy(const Ref<Product>& product);
  void Complete(const Ref<Product>& product);
  void Reset() { inited = false; }

  // From the store.
  void OnInitializeFailed(PurchaseFailure reason) override;
  Result ProcessPurchase(const Ref<Product>& product) override;
  void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) override;
  void OnInitialized(StoreController& controller) override;

 private:
  // Each listener that is still there when its turn comes.
  template <class Call>
  void Tell(Call call);
  Ref<StoreController> controller, starting;
  bool initing = false, inited = false;
  std::vector<PurchaseListener*> listeners;
};

}  // namespace game
