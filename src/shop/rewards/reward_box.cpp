/*
 * Shows the role's waiting rewards as a list and lets the player unfold, take or outlive them. The
 * box first draws what the role already holds, asks the server for more and then draws again. A
 * row passes its taps to the box, the box lets the reward claim itself, and the callback takes it
 * off the role's list and refreshes. The role's two lists are the only store; the box itself
 * remembers just which reward is unfolded.
 */
#include "shop/rewards/reward_box.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "engine/draw/text.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(RewardBox, "RewardBox")
REGISTER(RewardListItem, "RewardListItem")
SCREEN(RewardBox, [](const Argument&) { RewardBox::Show(); })

using Way = UIManager::PopHideViewType;

RewardBox* RewardBox::Show() {
  Node* panel = UIManager::AddUI("UI/Reward/RewardBox", Way::上下浮动);
  return panel ? panel->Get<RewardBox>() : nullptr;
}

void RewardBox::Started() {
  Refresh();
  Ptr<RewardBox> self = this;
  auto loaded = [self] {
    // The role's marks are cleared even if the box was closed meanwhile; only the redraw needs the
    // box.
    MainData::role->reward = 0;
    MainData::role->SetNeedShow奖励(false);
    if (!self) return;
    self->isLoaded = true;
    self->Refresh();
  };
  Ask(New<UL_villagecp_reward_getmyreward>(), loaded);
}

void RewardBox::Refresh() {
  List<Ref<RewardInfo>> rewards = MainData::role->MyReward_EX();
  奖励列表->SetDataSource(rewards);
  // An empty list means nothing until the answer is in, so the hint waits for isLoaded.
  空->SetActive(isLoaded && rewards.Count() == 0);
}

void RewardBox::Close() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

template <class Reward>
static void Remove(const List<Ref<Reward>>& rewards, int Reward::* idField, int id) {
  // Runs backwards because RemoveAt shifts what follows. With ids 7, 7 a forward loop would remove
  // the first and step over the second.
  for (int i = rewards.Count() - 1; i >= 0; --i) {
    if ((*rewards[i]).*idField == id) rewards.RemoveAt(i);
  }
}

void RewardBox::删除(const Ref<RewardInfo>& reward) {
  if (reward->is系统奖励)
    Remove(MainData::role->reward_entire, &TD_RewardEntire::rId, reward->id);
  else
    Remove(MainData::role->myReward, &TD_RewardPrivate::id, reward->id);
  Refresh();
}

void RewardBox::领取(const Ref<RewardInfo>& reward) {
  Ptr<RewardBox> self = this;
  reward->领取([self, reward] {
    if (self) self->删除(reward);
  });
}

// The list is made again whenever a reward is taken.
bool RewardBox::IsOpen(const RewardInfo& reward) const {
  // Compares the kind as well as the id, since the two kinds are kept in separate lists with ids
  // of their own.
  return open && open->id == reward.id && open->is系统奖励 == reward.is系统奖励;
}

void RewardBox::展开(const Ref<RewardInfo>& reward) {
  // Tapping the open reward clears this, tapping another replaces it. The loop then folds or
  // unfolds every row by the same test, so the former one closes.
  open = IsOpen(*reward) ? nullptr : reward;
  for (auto* row : 奖励列表->Owner().GetAllBelow<RewardListItem>()) {
    if (auto* shown = As<RewardInfo>(row->Data())) row->Set展开(IsOpen(*shown));
  }
  奖励列表->ShowData(reward.Get());
}

// --- a row ---

void RewardListItem::Set展开(bool open) {
  展开图标->SetActive(!open);
  奖励列表区->SetActive(open);
  // Only the height changes, taken from one of two template nodes.
  Owner().SetSize({Owner().Size().x, (open ? 展开尺寸 : 未展开尺寸)->Size().y});
}

void RewardListItem::Refresh() {
  Set展开(rewardBox->IsOpen(*data));
  data->desc = GameUtil::替换回车(data->desc);
  说明->SetText(GameUtil::AdjustOldTextWithColor(data->desc));
  // Rewards for everybody get their time text from Frame instead, because it counts down.
  if (!data->is系统奖励)
    时间->SetText(
        Concat(Lng::GetText("Reward.发奖时间"), TimeUtil::GetDateText_YYMMDD_HHMM(data->startDateline)));
  奖励列表->SetDataSource(data->rewardItems);
}

void RewardListItem::Frame() {
  if (!data || !data->is系统奖励) return;
  int left = int(data->endDateline - MainData::ServerTime());
  时间->SetText(Concat(Lng::GetText("Reward.截止"), TimeUtil::GetTimeText_剩余n天_活动专用(left)));
  // The last second still counts: with an end of 1000, a server time of 1000 leaves 0 and the row
  // stays, while 1001 gives -1 and removes it.
  if (left < 0) rewardBox->删除(data);
}

}  // namespace game
