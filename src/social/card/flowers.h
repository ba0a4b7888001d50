// Flowers that players send to each other's cards: sending them, who sent them, who has the most.
#pragma once

#include <functional>

#include "data/player/name_card.h"
#include "data/rules/flowers.h"
#include "engine/widgets/slider.h"
#include "social/card/user_card_ui.h"
#include "ui/lists/list_view.h"

namespace game {

class Bar_FlowerShow : public CardBar {
  TYPE(Bar_FlowerShow, CardBar)
  FIELD(text花数, Ptr<Text>);
  FIELD(trsBtn, Ptr<Node>);
  void Refresh() override;
  void Frame() override;
  ACTION(Callback_Btn_送花);
  ACTION(Callback_Btn_收花记录);

 private:
  int oldValue = -1;
};

class SendFlowerBarForm : public Component {
  TYPE(SendFlowerBarForm, Component)
  FIELD(lableTextI, Ptr<Text>);
  FIELD(lableTextII, Ptr<Text>);
  FIELD(trackBar, Ptr<Slider>);
  FIELD(lableValue, Ptr<Text>);
  static constexpr int count可送最大数量 = FlowerRules::kAtOnce;
  static void Show(std::function<void()> closed);
  void Setting(std::function<void()> closed);
  void SetFlowerCountBar(int count) { trackBar->SetValue(float(count)); }
  int Count() const { return int(trackBar->Value()); }
  ACTION(Callback_OnSliderChanged);
  ACTION(Callback_Btn_Left) { SetFlowerCountBar(Count() - 1); }
  ACTION(Callback_Btn_Right) { SetFlowerCountBar(Count() + 1); }
  ACTION(Callback_Btn_确实);
  ACTION(Close);

 private:
  std::function<void()> Callback_Closed;
  String text模版I, text模版II;
};

class FlowerLogForm : public Component {
  TYPE(FlowerLogForm, Component)
  FIELD(listview, Ptr<ListView>);
  FIELD(trs无花提示, Ptr<Node>);
  static void Show(bool isMe);  // the player's own log, or that of the card that is shown
  void Setting(bool isMe);
  void Init(int serverId, int userId);
  ACTION(Callback_Btn_排行榜);
  ACTION(Close);
};

class FlowerLogListItem : public ListRow<TD_NameCard_FlowerLogs> {
  TYPE(FlowerLogListItem, ListViewItem)
  FIELD(textTime, Ptr<Text>);
  FIELD(textContext, Ptr<Text>);
  FIELD(trsBtn, Ptr<Node>);
  void Refresh() override;
  void Frame() override;
  ACTION(Callback_Btn_收取);

 private:
  int oldGod = -1;
};

class FlowerRankForm : public Component {
  TYPE(FlowerRankForm, Component)
  FIELD(listView, Ptr<ListView>);
  static void Show(std::function<void()> closed);
  void Started() override;
  ACTION(Close);

 private:
  std::function<void()> Callback_Closed;
};

class FlowerRankFormListItem : public ListRow<TD_FlowerRank> {
  TYPE(FlowerRankFormListItem, ListViewItem)
  FIELD(icon, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(textNum, Ptr<Text>);
  void Refresh() override;
};

}  // namespace game
