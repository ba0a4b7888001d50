// The mailbox: rewards that wait for the player. Each can be unfolded to see what it brings, and taken.
#pragma once

#include "data/player/reward_info.h"
#include "ui/lists/list_not_fixed.h"
#include "ui/lists/list_view.h"

namespace engine {
class Text;
}

namespace game {

class RewardBox : public Component {
  TYPE(RewardBox, Component)
  FIELD(奖励列表, Ptr<ListViewNotFixed>);
  FIELD(空, Ptr<Node>);
  bool isLoaded = false;  // before that, more may wait at the server

  static RewardBox* Show();
  void Started() override;
  void Refresh();
  void 删除(const Ref<RewardInfo>& reward);  // here only; the server knows already
  void 领取(const Ref<RewardInfo>& reward);
  void 展开(const Ref<RewardInfo>& reward);  // or folds it up; one at most is open
  bool IsOpen(const RewardInfo& reward) const;
  ACTION(Close);

 private:
  Ref<RewardInfo> open;  // unfolded
};

class RewardListItem : public ListRow<RewardInfo> {
  TYPE(RewardListItem, ListViewItem)
  FIELD(rewardBox, Ptr<RewardBox>);
  FIELD(未展开尺寸, Ptr<Node>);  // the row's two heights
  FIELD(展开尺寸, Ptr<Node>);
  FIELD(说明, Ptr<Text>);
  FIELD(时间, Ptr<Text>);  // when it was given; of one for everybody, how long it stays
  FIELD(展开图标, Ptr<Node>);
  FIELD(奖励列表区, Ptr<Node>);
  FIELD(奖励列表, Ptr<ListView>);

  bool 展开() const { return !展开图标->IsActiveSelf(); }
  void Set展开(bool open);
  void Refresh() override;
  void Frame() override;
  ACTION(Button_领取_Clicked) { rewardBox->领取(data); }
  ACTION(Button_展开_Clicked) { rewardBox->展开(data); }
};

}  // namespace game
