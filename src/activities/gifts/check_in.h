// The weekly check-in: seven days of gifts, one for each day on which the player comes.
#pragma once

#include <vector>

#include "core/bon/bon.h"
#include "core/game.h"
#include "engine/tree/node.h"

namespace engine {
class Text;
}

namespace game {

class CheckInListItem : public Object {
  TYPE(CheckInListItem, Object)
  enum class CheckInType { 金币, 声望, 钻石 };
  bool isChecked = false;
  // Gold is the fallback: DayOf leaves this as it is when neither diamonds nor reputation apply.
  CheckInType type = CheckInType::金币;
  int FBMoney = 0, reputation = 0, money = 0;
  int dayIndex = 0;  // from 0

  int Amount() const { return FBMoney + reputation + money; }  // only one is not 0
};

class CheckInListView : public Component {
  TYPE(CheckInListView, Component)
  FIELD(已领取, Ptr<Node>);
  FIELD(未领取, Ptr<Node>);
  FIELD(今天, Ptr<Node>);
  FIELD(text_第几天, Ptr<Text>);
  FIELD(text_数量, Ptr<Text>);
  FIELD(icon_金币, Ptr<Node>);
  FIELD(icon_钻石, Ptr<Node>);
  FIELD(icon_声望, Ptr<Node>);
  void SetData(const Ref<CheckInListItem>& day);
  String GetShowText() const;

 private:
  // Set by SetData; GetShowText reads its type without a check.
  Ref<CheckInListItem> data;
};

class CheckIn : public Component {
  TYPE(CheckIn, Component)
  FIELD(obj_领取按钮, Ptr<Node>);
  FIELD(CheckInListViewSeed, Ptr<Node>);
  FIELD(trs_ListParent, Ptr<Node>);
  // In day order, so that a position here equals a dayIndex.
  std::vector<Ptr<CheckInListView>> checkInListViews;
  // What the player is told after claiming; ShowDays makes it from today's card, before the claim.
  String todayMsg;

  static void Show();
  void Started() override;
  ACTION(Btn_领取);
  ACTION(Btn_关闭);

 private:
  // Must run before ShowDays, which fills existing cards and makes none.
  void MakeViews();
  void ShowDays(const BonArray& rewards);
};

}  // namespace game
