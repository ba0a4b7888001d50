// What can be done today, how far the player is, and the rewards on the way.
#pragma once

#include <vector>

#include "data/seeds/tasks.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/tree/node.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/list_view.h"

namespace game {

class DailyTarget : public Component {
  TYPE(DailyTarget, Component)
  FIELD(rect_进度条区域, Ptr<Node>);  // the whole bar, and the filled part
  FIELD(rect_进度条Mask, Ptr<Node>);
  FIELD(text当前活跃度, Ptr<Text>);
  FIELD(每日目标_frame_活跃不足, Ptr<Node>);
  FIELD(每日目标_frame_目标完成, Ptr<Node>);
  FIELD(每日目标_frame_领奖, Ptr<Node>);
  FIELD(每日目标_frame_领奖_奖励内容_金币, Ptr<Text>);
  FIELD(每日目标_frame_领奖_奖励内容_魔晶, Ptr<Text>);
  FIELD(每日目标_frame_活跃不足_内容, Ptr<Text>);
  FIELD(trs_rewardListItemParent, Ptr<Node>);
  FIELD(rewardListItemSeed, Ptr<Node>);
  FIELD(每日目标倒计时, Ptr<Text>);
  FIELD(grid, Ptr<ListView>);

  static void Show();
  ACTION(UIFCID_每日目标_MAIN_关闭);
  ACTION(UIFCID_每日目标_FRAME_领奖_领奖);
  ACTION(Btn_ShowTips, Node* marker);
  void Started() override;
  void Frame() override;

  // How much of the bar these points fill, with its steps at equal distances.
  static int FilledWidth(const std::vector<int>& steps, int points, int width);

 private:
  void Refresh();
  void ResetTargetView();
  void UpdateReward();
  void SetButtonShow();
  int lastShowTime = 0;
  Ptr<Tooltip> last;
};

class DailyTarget_RewardItem : public Component {
  TYPE(DailyTarget_RewardItem, Component)
  FIELD(每日目标_奖励item_不领取, Ptr<Node>);
  FIELD(每日目标_奖励item_可领取, Ptr<Node>);
  FIELD(每日目标_奖励item_领取, Ptr<Node>);
  FIELD(text_点数, Ptr<Text>);
  Ref<SD_DailyTargetReward> data;
  void SetData(const Ref<SD_DailyTargetReward>& step);
};

class DailyTarget_ListItem : public ListRow<SD_DailyTargetItem> {
  TYPE(DailyTarget_ListItem, ListViewItem)
  FIELD(text_文字, Ptr<Text>);
  FIELD(text_分数, Ptr<Text>);
  FIELD(text_进度, Ptr<Text>);
  FIELD(图标, Ptr<Image>);
  FIELD(完成, Ptr<Node>);
  void Refresh() override;
  ACTION(OnClicked);  // to the place where it can be done
};

// Whether the feature in which the target is done is open.
bool IsOpenForPlayer(const SD_DailyTargetItem& target);
// Goes there, or tells why that is not possible.
void GoTo(const SD_DailyTargetItem& target, const std::function<void()>& close);

}  // namespace game
