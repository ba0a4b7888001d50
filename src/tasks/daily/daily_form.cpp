/*
 * Shows the day's targets, the bar with its rewards, and the button that claims the next one. Show
 * loads the day's record and adds the form; Started then fills it and signs up for the new day.
 * Refresh brings the record up to date before the list, the bar and the frames are drawn from it.
 * The rewards are shared with the record, so a claim marks the reward there and redraws the frames
 * and the bar. A click on a row leaves the way to go, and the closing of this form, to GoTo.
 */
#include "tasks/daily/daily_form.h"

#include <cmath>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/daily_target.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(DailyTarget, "DailyTarget")
REGISTER(DailyTarget_RewardItem, "DailyTarget_RewardItem")
REGISTER(DailyTarget_ListItem, "DailyTarget_ListItem")
SCREEN(DailyTarget, [](const Argument&) { DailyTarget::Show(); })
NEWS(DailyTarget, [] {
  // This can be asked before the record has arrived, so the pointer is tested first, then whether
  // the record is loaded.
  const Ref<TD_DailyTarget>& day = MainData::role->myDailyTarget;
  return day && day->isLoaded && day->Is当前有可领取奖品();
})

using Hide = UIManager::PopHideViewType;

// Does not test the pointer. Show keeps the form from opening without a record, and what runs in
// the form relies on that.
static TD_DailyTarget& Day() {
  return *MainData::role->myDailyTarget;
}
static SD_DailyTarget& Table() {
  return *MainData::sd_allseeds()->DailyTarget();
}

void DailyTarget::Show() {
  if (!MainData::role->myDailyTarget) return;  // the day's record is on its way
  // Must come before AddUI, because the form reads the record as soon as it starts.
  Day().InitLoad();
  UIManager::AddUI("UI/DailyTarget/DailyTarget", Hide::上下浮动, 0.2f);
}

void DailyTarget::Started() {
  Refresh();
  newDay.Add({this, &DailyTarget::Refresh});
}

void DailyTarget::Refresh() {
  lastShowTime = Table().showTime;
  // The record has to be brought up to date before the three steps below, which only read it.
  Day().refreshRewardGod();
  ResetTargetView();
  UpdateReward();
  SetButtonShow();
}

void DailyTarget::Frame() {
  每日目标倒计时->SetText(TimeUtil::GetTimeText_HHMMSS(Table().showTime));
  // showTime runs down during the day, so a rise means that a new one has begun: from 2 to 86399
  // refreshes, from 86399 to 86398 does not. The old value must be replaced after this test.
  if (lastShowTime < Table().showTime) Refresh();  // a new day
  lastShowTime = Table().showTime;
}

// What is open comes first, then what is not yet done.
void DailyTarget::ResetTargetView() {
  // A list of its own, so that filtering and sorting leave the record's list as it is.
  auto targets = List<Ref<SD_DailyTargetItem>>::NewEmpty();
  for (const auto& target : Day().myDailyTarget()) {
    if (target->op() != "catchPet") targets.Add(target);
  }
  auto place = [](const SD_DailyTargetItem& target) {
    // Gives 0 for open and unfinished, 1 for open and finished, 2 for closed and unfinished, 3 for
    // closed and finished. Being open weighs more, so a finished open target still precedes a
    // closed one.
    return (IsOpenForPlayer(target) ? 0 : 2) + (target.CurTimes() < target.TimesMax() ? 0 : 1);
  };
  targets.Sort([&](const auto& a, const auto& b) { return place(*a) < place(*b); });
  grid->SetDataSource(targets);
  grid->Refresh();  // the same targets in the same order have other counts
}

// --- the bar ---

int DailyTarget::FilledWidth(const std::vector<int>& steps, int points, int width) {
  // The steps must rise. A width of 1 stands for an empty bar, which UpdateReward hides.
  if (steps.empty() || steps.back() < 1) return 1;
  // Also keeps the search below within the list: from here on the last step is greater than the
  // points.
  if (points >= steps.back()) return std::max(1, width);
  // With steps 20, 50 and 100, 35 points and a width of 400, a share is 133 and one step is
  // reached. Half of the way from 20 to 50 adds 66, which makes 199.
  int share = width / int(steps.size()), reached = 0;
  while (steps[size_t(reached)] <= points) ++reached;
  int from = reached > 0 ? steps[size_t(reached) - 1] : 0, to = steps[size_t(reached)];
  return std::max(1, share * reached + int(double(share) * (points - from) / (to - from)));
}

// Builds the markers anew each time. The old ones must go at once, as the loop waits for the child
// count to fall.
void DailyTarget::UpdateReward() {
  while (trs_rewardListItemParent->ChildCount() > 0) trs_rewardListItemParent->Child(0)->DestroyNow();
  const auto& rewards = Day().targetRewardList();
  std::vector<int> steps;
  // The lower limit of 1 avoids a division by zero when there are no rewards. The share is rounded
  // down as in FilledWidth, so the markers stand where the bar reaches their steps.
  int width = int(rect_进度条区域->Size().x), share = width / std::max(1, rewards.Count());
  for (const Ref<SD_DailyTargetReward>& reward : rewards) {
    steps.push_back(reward->actPercent);
    Node* marker = rewardListItemSeed->Copy(trs_rewardListItemParent.Get());
    marker->SetActive(true);
    // The step was added just before, so the first marker stands one share in: 133, 266 and 399
    // for three rewards on a width of 400.
    marker->SetPosition({float(share * int(steps.size())), 0});
    marker->Get<DailyTarget_RewardItem>()->SetData(reward);
  }
  int filled = FilledWidth(steps, Day().getCurTotalScore(), width);
  rect_进度条Mask->SetSize({float(filled), rect_进度条区域->Size().y});
  rect_进度条Mask->SetActive(filled > 1);
}

void DailyTarget_RewardItem::SetData(const Ref<SD_DailyTargetReward>& step) {
  // Kept for Btn_ShowTips, which finds the reward through the marker.
  data = step;
  每日目标_奖励item_不领取->SetActive(step->got == TD_DailyTarget::DailyTarget_reward_不能领取);
  每日目标_奖励item_可领取->SetActive(step->got == TD_DailyTarget::DailyTarget_reward_还未领取);
  每日目标_奖励item_领取->SetActive(step->got == TD_DailyTarget::DailyTarget_reward_已经领取);
  text_点数->SetText(Concat(step->actPercent));
}

// --- the next reward ---

static int GoldOf(const SD_DailyTargetReward& step) {
  // A missing or unreadable entry counts as 0, which the texts and the gold label treat as no
  // gold.
  return SD_DailyTarget::Get金币(float(ParseInt(step.items().Get("Gold", "0")).value_or(0)));
}

static String ShowRewardText(const SD_DailyTargetReward& step) {
  int gold = GoldOf(step);
  String text = Lng::GetText(gold > 0 ? "DailyTarget.领奖内容" : "DailyTarget.领奖内容没有金币");
  text = Replace(text, "$0", gold);
  return GameUtil::AdjustOldTextWithColor(Replace(text, "$1", step.items().Get("YueLi", "0")));
}

void DailyTarget::SetButtonShow() {
  bool isAllGot = Day().isGotAllReward();
  Ref<SD_DailyTargetReward> ready = Day().findRewardRule(false), next = Day().findRewardRule(true);
  // Exactly one of the three frames is shown: all claimed, one ready, or too few points.
  每日目标_frame_目标完成->SetActive(isAllGot);
  每日目标_frame_领奖->SetActive(!isAllGot && ready);
  每日目标_frame_活跃不足->SetActive(!isAllGot && !ready);
  int points = Day().getCurTotalScore();
  text当前活跃度->SetText(isAllGot ? String("")
                                   : Replace(Lng::GetText("DailyTarget.当前活跃度"), "$0", points));
  if (isAllGot) return;
  if (ready) {
    int gold = GoldOf(*ready);
    每日目标_frame_领奖_奖励内容_金币->SetText(Concat(gold));
    每日目标_frame_领奖_奖励内容_金币->Owner().SetActive(gold > 0);
    每日目标_frame_领奖_奖励内容_魔晶->SetText(ready->items().Get("YueLi", "0"));
  } else if (next) {
    // Tells how many points are still missing: 15 with 35 points and the next step at 50.
    String text = Replace(Lng::GetText("DailyTarget.活跃度不足"), "$0", next->actPercent - points);
    每日目标_frame_活跃不足_内容->SetText(GameUtil::AdjustOldTextWithColor(text));
  }
}

void DailyTarget::UIFCID_每日目标_FRAME_领奖_领奖() {
  Ref<SD_DailyTargetReward> step = Day().findRewardRule(false);
  if (!step) return;
  // Tested before anything is marked, so that no reward of the old day is claimed after the day
  // has changed.
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  // Marked before the redraw below, since the frames and markers are drawn from this state.
  step->got = TD_DailyTarget::DailyTarget_reward_已经领取;
  Day().rewardProgress = step->actPercent;
  Day().GetRewardDailyTarget(step);
  InfoBox::Notice(ShowRewardText(*step));
  SetButtonShow();
  UpdateReward();
}

void DailyTarget::Btn_ShowTips(Node* marker) {
  constexpr float kWidth = 1000, kSeconds = 2;
  // Only one tooltip of this form is up at a time.
  if (last) last->Hide();
  const auto& step = *marker->GetAbove<DailyTarget_RewardItem>()->data;
  last =
      Tooltip::Show(ShowRewardText(step), marker->WorldPosition(), Tooltip::PosStyle::Top, kWidth, kSeconds);
}

void DailyTarget::UIFCID_每日目标_MAIN_关闭() {
  if (last) last->Hide();
  UIManager::RemoveUI(&Owner(), Hide::上下浮动, 0.2f);
}

// --- the targets ---

void DailyTarget_ListItem::Refresh() {
  text_文字->SetText(data->title());
  text_分数->SetText(Concat("+", data->Score()));
  text_进度->SetText(Concat(data->CurTimes(), "/", data->TimesMax()));
  图标->SetPicture(Res2::Load<Sprite>(Concat("UI/DailyTarget/", data->Index(), ".png")));
  完成->SetActive(data->CurTimes() >= data->TimesMax());
}

void DailyTarget_ListItem::OnClicked() {
  // The form is handed over as a callback, because GoTo decides whether it closes at all, and
  // whether before or after the checks.
  GoTo(*data, [form = Ptr(Owner().GetAbove<DailyTarget>())] { form->UIFCID_每日目标_MAIN_关闭(); });
}

}  // namespace game
