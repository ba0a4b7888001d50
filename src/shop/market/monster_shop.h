// The exchange, where players sell spare pets for diamonds: offers that the server picks, renewed after a
// while, and the player's own cells.
#pragma once

#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/pets/pet_info.h"
#include "ui/players/role_head.h"

namespace game {

class MonsterShopSellUI;
class TD_PetExchangeSell;

class MonsterShopItemData : public ListViewItemDataDirtyable {
  TYPE(MonsterShopItemData, ListViewItemDataDirtyable)
  bool isMe = false;      // a cell of the player's own
  bool isEnabel = false;  // an offer, or a cell that the player has
  Ref<TD_PetExchangeSell> data;
  int idx = 0;
  bool 可以解锁 = false;  // the next cell to buy
};

class MonsterShop : public FullScreenUI {
  TYPE(MonsterShop, FullScreenUI)
  FIELD(钻石, Ptr<Text>);
  FIELD(gridPageView1_我的拍卖品, Ptr<GridPageView>);
  FIELD(gridPageView2_推荐的拍卖品, Ptr<GridPageView>);
  FIELD(text_刷新时间, Ptr<Text>);
  FIELD(toggle_推荐商品, Ptr<Toggle>);
  FIELD(toggle_我的寄售, Ptr<Toggle>);
  FIELD(gameObject_推荐商品界面, Ptr<Node>);
  FIELD(gameObject_我的寄售界面, Ptr<Node>);
  FIELD(obj_Tips, Ptr<Node>);  // there are no offers

  static void ShowAsync();
  static void ShowAsyncByMessageUI();  // on the player's own cells
  void ShowMySells();
  void Refresh_推荐的拍卖品();
  void Refresh_我的拍卖品();
  ACTION(Btn_购买钻石);
  ACTION(Btn_关闭);
  ACTION(显示推荐商品, bool on) { gameObject_推荐商品界面->SetActive(on); }
  ACTION(显示我的寄售, bool on) { gameObject_我的寄售界面->SetActive(on); }

  void Started() override { Load(false); }
  void Frame() override;

 private:
  void Load(bool isRenewal);
  bool refresh = false;  // one more renewal may be asked for
  int nextRenewal = 0;   // not before, after a lost one
};

// Two pages that a panel of the exchange may carry.
class MonsterShopMine : public Component {
  TYPE(MonsterShopMine, Component)
  FIELD(gridePageView, Ptr<GridPageView>);
  ACTION(Btn_出售) {}
};
class MonsterShopOther : public Component {
  TYPE(MonsterShopOther, Component)
  FIELD(剩余刷新时间, Ptr<Text>);
  FIELD(gridPageView, Ptr<GridPageView>);
  ACTION(Btn_刷新) {}
};

// An offer of somebody else's.
class MonsterShopListItem : public ListRow<MonsterShopItemData> {
  TYPE(MonsterShopListItem, ListViewItem)
  FIELD(parent, Ptr<MonsterShop>);
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(text_总价, Ptr<Text>);
  FIELD(headUI, Ptr<RoleHeadUI>);
  FIELD(roleName, Ptr<Text>);
  FIELD(text_数量, Ptr<Text>);
  FIELD(text_售出提示, Ptr<Text>);
  void Refresh() override;
  ACTION(Btn_购买);
  ACTION(Btn_头像);
  ACTION(Btn_怪兽信息);

 private:
  int Total() const;
  Ref<SD_Pet> pet;
};

// A cell of the player's own: an offer, empty, or still to be bought.
class MonsterShopSelfListItem : public ListRow<MonsterShopItemData> {
  TYPE(MonsterShopSelfListItem, ListViewItem)
  enum class SellState { 等待提交, 未成交, 已成交, 交易已完成 };
  FIELD(parent, Ptr<MonsterShop>);
  FIELD(switcher_出售状态, Ptr<ContentSwitcherUI>);
  FIELD(switcher_按钮状态, Ptr<ContentSwitcherUI>);  // take the diamonds, wait, take the pets back
  FIELD(petInfoUI, Ptr<PetInfoUI>);
  FIELD(text_数量, Ptr<Text>);
  FIELD(text_价格, Ptr<Text>);
  FIELD(text_剩余, Ptr<Text>);              // how many nobody wanted
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // whether a locked cell can be bought now
  FIELD(text_申请取回倒计时, Ptr<Text>);
  FIELD(sellView, Ptr<MonsterShopSellUI>);

  void Refresh() override;
  void Frame() override;
  void 获取新商品(const Ref<TD_PetExchangeSell>& offer);
  ACTION(Btn_添加商品);
  ACTION(Btn_购买货柜);
  ACTION(Btn_领取钻石);
  ACTION(Btn_取回商品_交易时间到);
  ACTION(Btn_怪兽信息);

 private:
  bool IsWaiting() const;
  void CountDown();
  void Emptied();

  int shownState_ = 0;
};

String PetsText(int pId, int count);  // " 团团兔3只", in the colours of its rarity

}  // namespace game
