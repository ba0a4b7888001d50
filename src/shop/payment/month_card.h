// The month card: for as many days as it lasts, the player takes a gift of diamonds each day.
#pragma once

#include "shop/payment/buyer.h"
#include "ui/lists/grid_page_view.h"

namespace engine {
class Button;
}

namespace game {

class TD_MoonCard;

class MoonCardBuyNewUI : public Component, public PurchaseListener {
  TYPE(MoonCardBuyNewUI, Component)
  FIELD(btn购买, Ptr<Button>);
  FIELD(btn领取, Ptr<Button>);
  FIELD(btn已领取, Ptr<Node>);
  FIELD(text_月卡剩余天数, Ptr<Text>);

  static void Show(std::function<void()> onComplete);
  void SetData(std::function<void()> done) { onComplete = std::move(done); }
  void Started() override;
  void Enabled() override;
  void Destroyed() override { IAPManager::Instance().RemoveListener(this); }
  void SendGetInfoGSHttp();
  void InitIAP();
  void Refresh();
  ACTION(OnClose);
  ACTION(On购买);
  ACTION(On领取);

  void OnInitialized(StoreController& controller) override;
  void OnInitializeFailed(PurchaseFailure reason) override;
  void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) override;
  Result ProcessPurchase(const Ref<Product>& product) override;

 private:
  void Reload(std::function<void()> then);
  std::function<void()> onComplete;
  Ref<Product> p2;  // none until the store has listed it
  BriefWait wt;
};

// An older screen that sells the card and closes.
class MoonCardBuyUI : public Component, public PurchaseListener {
  TYPE(MoonCardBuyUI, Component)
  FIELD(text提示, Ptr<Text>);
  FIELD(textFbmoney, Ptr<Text>);
  FIELD(textDay, Ptr<Text>);
  FIELD(textRMB, Ptr<Text>);
  FIELD(btn购买, Ptr<Button>);

  static void Show(std::function<void()> onComplete);
  void SetData(std::function<void()> done) { onComplete = std::move(done); }
  void Started() override { InitIAP(); }
  void Destroyed() override { IAPManager::Instance().RemoveListener(this); }
  void InitIAP();
  void Refresh();
  ACTION(OnClose);
  ACTION(On购买);

  void OnInitialized(StoreController& controller) override;
  void OnInitializeFailed(PurchaseFailure reason) override;
  void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) override;
  Result ProcessPurchase(const Ref<Product>& product) override;

 private:
  std::function<void()> onComplete;
  Ref<Product> p2;
  BriefWait wt;
};

int MonthCardDaysLeft();  // a started day counts as one

}  // namespace game
