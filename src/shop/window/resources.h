// The shop's page of resources: stamina, gold and food at prices that rise with each purchase of the day,
// balls, stones and horns in packs.
#pragma once

#include "data/rules/prices.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SD_VipPrivilege;

class ShopResListItem : public Object {
  TYPE(ShopResListItem, Object)
  enum class ItemType { 体力, 金币, 粮食, 精灵球, 精炼石, 小喇叭, 月卡, 无 };
  ShopResListItem() = default;
  ShopResListItem(ItemType itemType, int index, Ref<Object> data)
      : index(index), itemType(itemType), data(std::move(data)) {}
  int index = 0;  // among the packs of its kind
  ItemType itemType = ItemType::无;
  Ref<Object> data;  // the pack's row, or the product
};

class ShopResView : public Component {
  TYPE(ShopResView, Component)
  FIELD(listView, Ptr<ListView>);
  bool firstRef = true;
  ShopResListItem::ItemType target = ShopResListItem::ItemType::无;  // the next refresh scrolls there
  List<Ref<ShopResListItem>> dataSource;

  void Started() override { Refresh(); }
  void Enabled() override {
    if (!firstRef) Refresh();
  }
  void Refresh();

 private:
  void Add(ShopResListItem::ItemType type, int index = 0, Ref<Object> data = nullptr);
  void ShowTarget();
};

class ShopResItem : public ListRow<ShopResListItem> {
  TYPE(ShopResItem, ListViewItem)
  FIELD(switcher, Ptr<ContentSwitcherUI>);      // a picture, or several, for each kind
  FIELD(switcherSelf, Ptr<ContentSwitcherUI>);  // the month card looks different
  FIELD(获得数量, Ptr<Text>);
  FIELD(名称, Ptr<Text>);
  FIELD(价格, Ptr<Text>);
  FIELD(月卡获得数量, Ptr<Text>);
  FIELD(月卡名称, Ptr<Text>);
  FIELD(月卡价格, Ptr<Text>);
  int manaDoCount = 0, moneyDoCount = 0;  // bought through this row
  static constexpr int BuyManaGetMana = ShopPrices::kMana;

  // What the next purchase of the day costs and brings.
  static int BuyManaNeedDiamond();
  static int BuyGoldNeedDiamond();
  static int BuyGoldGetGold();
  static int BuyGoodsNeedDiamond();
  static int BuyGoodsGetGold();
  static String 体力剩余购买次数();  // "3/10"
  static String 剩余金币购买次数();
  static String 剩余粮食购买次数();

  void Refresh() override;
  void Destroyed() override;
  ACTION(OnClicked);
  ACTION(BtnBuyMana);
  ACTION(BtnBuyGold);
  ACTION(Btn_购买粮食);
  ACTION(Btn_购买精灵球);
  ACTION(Btn_购买精炼石);
  ACTION(Btn_购买小喇叭);
  ACTION(Btn_购买月卡);

 private:
  void ShowMonthCard();
  void ShowPrice();
  static void Count(const Ptr<ShopResItem>& row, int ShopResItem::* count, const char* target);
  struct Pack {
    int num, price;
  };
  Pack PackOf() const;
};

int DailyLimit(int SD_VipPrivilege::* field);  // at the player's VIP level
// Whether the player may buy once more today; if not, tells why.
bool CanBuyToday(int limit, int bought, int price);

}  // namespace game
