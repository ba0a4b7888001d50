// A store that sells through Alipay in place of the channel. The client is not built with it: its module can
// take the place of U8PayPurchasingModule in IAPManager::Init.
#pragma once

#include <map>

#include "engine/tree/node.h"
#include "shop/payment/purchasing.h"

namespace game {

class Alipay : public Store {
 public:
  static constexpr const char* kName = "Alipay";
  const char* Name() const override { return kName; }
  void Initialize(StoreController* controller) override { callback = controller; }
  void RetrieveProducts(const List<Ref<Product>>& products) override;
  void Purchase(const Ref<Product>& product) override;

  // The text between the quotes or braces that follow the key; none without them.
  static String GetValue(std::string_view result, std::string_view key);

 private:
  // While the app is open; another thread waits for it and knows only the number.
  struct Running {
    Ref<Product> product;
    Ptr<Node> waiting;
  };
  void Pay(const Ref<Product>& product, const Ptr<Node>& waiting, const String& order);
  void Finish(int number, const std::string& result, const std::string& error);
  Ref<StoreController> callback;
  std::map<int, Running> running;
  int lastNumber = 0;
};

class AlipayPurchasingModule {
 public:
  static AlipayPurchasingModule& Instance();
  Store& Configure() { return alipay; }

 private:
  Alipay alipay;
};

}  // namespace game
