// The shop's page of diamonds, bought with real money; above them, how far the next VIP level is.
#pragma once

#include "shop/payment/buyer.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class BuyDiamondListItemData : public ListViewItemDataDirtyable {
  TYPE(BuyDiamondListItemData, ListViewItemDataDirtyable)
  Ref<Product> data;
};

class BuyDiamondListItemUI : public ListRow<BuyDiamondListItemData> {
  TYPE(BuyDiamondListItemUI, ListViewItem)
  FIELD(t商品名, Ptr<Text>);
  FIELD(t商品描述, Ptr<Text>);
  FIELD(t商品描述2, Ptr<Text>);
  FIELD(t价格, Ptr<Text>);
  FIELD(icon, Ptr<ContentSwitcherUI>);  // a child for each look of a product, named by its number
  FIELD(每月首次购买提示, Ptr<Node>);
  FIELD(text每月首次购买, Ptr<Text>);
  void Refresh() override;
};

class BuyDiamondUI : public Component, public PurchaseListener {
  TYPE(BuyDiamondUI, Component)
  FIELD(t当前等级, Ptr<Text>);
  FIELD(rt经验Mask, Ptr<Node>);
  FIELD(t经验值, Ptr<Text>);
  FIELD(t差多少, Ptr<Text>);
  FIELD(t下一级, Ptr<Text>);
  FIELD(cs是否满级, Ptr<ContentSwitcherUI>);
  FIELD(list, Ptr<ListView>);
  FIELD(加载提示, Ptr<Text>);
  FIELD(sel月卡图标, Ptr<Selectable>);

  void Started() override;
  void Enabled() override;
  void Destroyed() override;
  void Init();
  void InitIAP();
  void Refresh();
  ACTION(On买钻石, BuyDiamondListItemUI* row);
  ACTION(On特权);
  ACTION(Btn_月卡);

  void OnInitialized(StoreController& controller) override;
  void OnInitializeFailed(PurchaseFailure reason) override;
  void OnPurchaseFailed(const Ref<Product>& product, PurchaseFailure reason) override;
  Result ProcessPurchase(const Ref<Product>& product) override;

 private:
  void OpenMonthCard();
  BriefWait wt;
  List<Ref<BuyDiamondListItemData>> ps;
};

}  // namespace game
