/*
 * Lists the achievements sorted by what the player can do with them, and shows a notice with an
 * achievement's title. A claim passes from the row to its box, which plays the reward actions
 * first and then has the manager claim the grade. The notice is independent of the list: it keeps
 * a callback and runs it on closing.
 */
#include "tasks/screens/old_achievements.h"

#include <tuple>

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(AchievementBox, "AchievementBox")
REGISTER(AchievementTaskListItem, "AchievementTaskListItem")
REGISTER(AchievementDoneBox, "AchievementDoneBox")
SCREEN(AchievementBox, [](const Argument&) { AchievementBox::Show(); })

using Hide = UIManager::PopHideViewType;

void AchievementBox::Show() {
  UIManager::AddUI("UI/Task/AchievementBox", Hide::上下浮动, 0.2f);
}

// What waits for its reward comes first, what is complete last.
void AchievementBox::Started() {
  // Sorting a copy leaves the order of the manager's list alone.
  auto all = MainData::role->TaskManager()->achievementTasks.Copy();
  all.Sort([](const auto& a, const auto& b) {
    // False sorts before true: reached but not claimed gives (0, 0), still open (0, 1), claimed
    // (1, ...). Within a group the index decides.
    return std::tuple(a->is已领取, !a->is已达成, a->index) < std::tuple(b->is已领取, !b->is已达成, b->index);
  });
  成就列表->SetDataSource(all);
}

void AchievementBox::领取(const Ref<AchievementTask>& achievementTask) {
  // One flag serves the whole box, so while one claim runs, the buttons of all rows do nothing.
  if (isClaiming) return;
  isClaiming = true;
  auto claimed = [self = Ptr(this)] {
    if (!self) return;
    self->isClaiming = false;
    self->成就列表->Refresh();
  };
  // The task is captured by value, because the parameter is only a reference and the actions may
  // end after this call has returned.
  RunActions(achievementTask, achievementTask->finishActions,
             [=, task = achievementTask] { MainData::role->TaskManager()->ClaimGrade(task, claimed); });
}

void AchievementBox::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), Hide::上下浮动, 0.2f);
}

void AchievementTaskListItem::Refresh() {
  背景->colour = data->is已达成 ? bgColor : bgColor2;
  标题->SetText(data->title);
  目标->SetText(data->GetDescribe());
  奖励->SetText(data->GetResultShowText());
  奖励->Owner().SetActive(!data->is已领取);
  // The button shows as soon as there is something to earn, but can be pressed only when the
  // target is reached.
  领取->interactable = data->is已达成;
  领取->Owner().SetActive(!data->is已领取);
  完成->SetActive(data->is已领取);
}

void AchievementDoneBox::Show(const Ref<AchievementTask>& achievementTask, std::function<void()> onClosed) {
  Node* panel = UIManager::AddUI("UI/Task/AchievementDoneBox", Hide::Alpha变换, 0.2f);
  panel->Get<AchievementDoneBox>()->SetData(*achievementTask, std::move(onClosed));
}

void AchievementDoneBox::SetData(const AchievementTask& achievementTask, std::function<void()> closed) {
  onClosed = std::move(closed);
  内容->SetText(achievementTask.title);
}

void AchievementDoneBox::Frame() {
  auto* group = Get<CanvasGroup>();
  // Without a CanvasGroup there is no fade to wait for, and the button appears at once.
  if (!group || group->alpha >= 1) 关闭按钮->SetActive(true);
}

void AchievementDoneBox::Close() {
  // The callback is taken out before it runs, so closing twice can't call it twice. It may be
  // empty, and it runs before the panel is removed.
  if (auto closed = std::exchange(onClosed, {})) closed();
  UIManager::RemoveUI(&Owner(), Hide::Alpha变换, 0.2f);
}

}  // namespace game
