// The hunters' house: three hunters bring pets, now and then for free.
#pragma once

#include "core/bon/bon.h"
#include "engine/draw/text.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/list_view.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class HunterItem : public Object {
  TYPE(HunterItem, Object)
  HunterItem() = default;
  explicit HunterItem(int place) : index(place) {}
  int index = 0;
  int nextDate = 0;   // from then on a hunt is free
  int freeCount = 0;  // free hunts that are left today; only the first hunter has several
  bool isFirst = false;
  String name;
  int price = 0;  // in diamonds; the second hunter wants reputation
  String 首充说明, 说明;

  int 付费次数() const;  // today's, with diamonds
  bool IsFree() const;
  int SecondsLeft() const;
};

class Gacha : public FullScreenUI {
  TYPE(Gacha, FullScreenUI)
  FIELD(猎人列表, Ptr<ListView>);
  FIELD(钻石, Ptr<Text>);
  FIELD(声望, Ptr<Text>);
  List<Ref<HunterItem>> hunterItems;
  Ptr<Tooltip> lastToolTips;

  static void ShowAsync();
  void Refresh猎人Seed();
  void Refresh猎人Data();
  void ShowReward(const BonDocument& resultData);
  ACTION(Button_充值_Clicked);
  ACTION(Button_碎片_Clicked);
  ACTION(Button_声望_Clicked, Node* tipsPos);
  ACTION(Btn_关闭);
  void Started() override;
  void Frame() override;
  void Destroyed() override;
};

class HunterListItem : public ListRow<HunterItem> {
  TYPE(HunterListItem, ListViewItem)
  FIELD(gacha, Ptr<Gacha>);
  FIELD(首抽说明, Ptr<Text>);
  FIELD(免费时间, Ptr<Text>);
  FIELD(免费狩猎, Ptr<Node>);
  FIELD(免费狩猎文本, Ptr<Text>);
  FIELD(狩猎, Ptr<Node>);
  FIELD(狩猎文本, Ptr<Text>);
  FIELD(狩猎文本2, Ptr<Text>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);      // the price's currency
  FIELD(switcher桌布, Ptr<ContentSwitcherUI>);  // the hunter's place
  void Refresh() override;
  void Frame() override;
  ACTION(Button_Clicked);
  void SendGS(int isFree);

 private:
  void ShowFree();
  void ShowPrice(int secondsLeft);
};

}  // namespace game
