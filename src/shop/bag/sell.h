// One kind of thing from the bag: what it is, and how many of it to sell.
#pragma once

#include "shop/bag/bag.h"

namespace game {

class SD_GiftStuff;
class SliderSell;

class BagUISellItem : public Component {
  TYPE(BagUISellItem, Component)
  FIELD(sliderSell, Ptr<SliderSell>);
  FIELD(名称, Ptr<Text>);
  FIELD(价格, Ptr<Text>);
  FIELD(单价, Ptr<Text>);
  FIELD(说明, Ptr<Text>);
  FIELD(总数量, Ptr<Text>);
  FIELD(image_图标, Ptr<Image>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // what can be sold, and what cannot
  int 出售数量 = 0;

  static void Show(const List<Ref<BagItem>>& dataSource, const Ref<BagItem>& bagItem,
                   std::function<void()> onSold);
  void Started() override;
  void Refresh();
  // "$[905]" becomes that thing's name, "$[petindex:0]" the name of the player's first pet, "$[user]" the
  // player's own.
  static String ReplaceNameInText(String text, bool needColor, const String& colorBase);
  ACTION(BtnSell);
  ACTION(BtnRemoveUI);

 private:
  const Ref<SD_GiftStuff>& giftStuffSeed();
  void Sold(int count, int amount);
  std::function<void()> onSold;
  List<Ref<BagItem>> dataSource;  // the bag's own
  Ref<BagItem> bagItem;
  Ref<SD_GiftStuff> _giftStuffSeed;
};

}  // namespace game
