// Five boxes, of which the player opens one. What was won lies in it, whichever it is; the others show what
// could have been.
#pragma once

#include "data/player/treasure_reward.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class SD_TreasureReward;

// What lies in a box.
class TMRewardData : public Object {
  TYPE(TMRewardData, Object)
  int type = 0;           // the cell's kind
  int rewardIconId = -1;  // of an item
  int count = 0;          // with the blessing of money
  int index = 0;          // which box
  bool selected = false;  // it was won
  String name;
};

class SelectRewardForm : public Component {
  TYPE(SelectRewardForm, Component)
  static constexpr int kBoxes = 5;
  FIELD(listView, Ptr<ListView>);
  FIELD(trsBtnOk, Ptr<Node>);
  int indexSelected = -1;
  void Show(const Ref<SD_TreasureReward>& rewardSeed, const TreasureMapRewardMember& won);
  void Open(int box);
  ACTION(Btn_Ok);

 private:
  List<Ref<TMRewardData>> boxes;
};

class RewardListViewItem : public ListRow<TMRewardData> {
  TYPE(RewardListViewItem, ListViewItem)
  FIELD(trsBox1, Ptr<Node>);  // closed
  FIELD(trsBox2, Ptr<Node>);  // open
  FIELD(trsBtnOpen, Ptr<Node>);
  FIELD(textNum, Ptr<Text>);
  FIELD(textName, Ptr<Text>);
  FIELD(trsAnchor, Ptr<Image>);
  FIELD(form, Ptr<SelectRewardForm>);
  ACTION(Open);
  void Refresh() override;

 private:
  void Drop();
  void ShowOpen();
  void TakeOut();
  bool isOpen = false;
};

}  // namespace game
