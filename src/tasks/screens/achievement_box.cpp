/*
 * Shows the achievements in the manager's own order and lets the player claim the grade that is
 * due. Opening the box fills the list and scrolls to the first reward that waits. Each row draws
 * itself from its task's current grade; a claim goes through the manager, whose callback redraws
 * the row.
 */
#include "tasks/screens/achievement_box.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/tasks.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(AchievementBoxNew, "AchievementBoxNew")
REGISTER(AchievementTaskListItemNew, "AchievementTaskListItemNew")
SCREEN(AchievementBoxNew, [](const Argument&) { AchievementBoxNew::Show(); })
NEWS(AchievementBoxNew, [] { return MainData::role->TaskManager()->hasNewAchievement; })

using Hide = UIManager::PopHideViewType;

void AchievementBoxNew::Show() {
  UIManager::AddUI("UI/Task/AchievementBoxNew", Hide::上下浮动, 0.2f);
}

void AchievementBoxNew::Started() {
  const auto& all = MainData::role->TaskManager()->achievementTasks;
  成就列表->SetDataSource(all);
  for (const Ref<AchievementTask>& task : all) {
    if (!task->is已达成 || task->is已领取) continue;
    // The jump waits two frames after the list got its data. The box may be closed by then, hence
    // the check of the list.
    GameUtil::RunNextFrame(2, [list = 成就列表, task] {
      if (list) list->ShowData(task.Get());
    });
    return;
  }
}

void AchievementBoxNew::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), Hide::上下浮动, 0.2f);
}

void AchievementTaskListItemNew::Refresh() {
  // After the last grade diff is one above diffMax, which is no grade; the cap keeps the
  // description at the last one.
  int grade = std::min(data->diff, TaskCondition::diffMax);
  bool isComplete = data->diff == AchievementTask::kAllClaimed;
  // A star is lit for each grade already passed: with diff 3 the first two shine, and with
  // kAllClaimed all five.
  for (int i = 0; i < stars->ChildCount(); ++i) stars->Child(i)->Child(0)->SetActive(i + 1 < data->diff);
  text_Title->SetText(data->title);
  text_Desc->SetText(data->achievement->GetDesc(grade));
  完成->SetActive(isComplete);
  obj_奖励界面->SetActive(!isComplete);
  if (isComplete) return;
  TaskCondition& goal = *data->finishConditions[0];
  goal.IsDone();  // counts what the records show
  // At least 1, so that a target of 0 can't divide by zero below. A total of 7 with a target of 5
  // shows 7/5 and a full bar.
  int most = std::max(1, goal.tagetCount);
  text_Reward->SetText(Concat(Lng::GetText("UI.奖励_"), data->achievement->GetRewardDiamond(grade)));
  text_Num->SetText(Concat(goal.totalCount, "/", most));
  进度->fillAmount = std::min(1.f, float(goal.totalCount) / float(most));
  btn_领取->interactable = goal.totalCount >= most;
}

void AchievementTaskListItemNew::Btn_Clicked() {
  if (clicked || !btn_领取->interactable) return;
  clicked = true;
  // The row may be gone when the callback runs, so it holds only a weak pointer. Until then
  // further clicks are ignored.
  MainData::role->TaskManager()->ClaimGrade(data, [self = Ptr(this)] {
    if (!self) return;
    self->clicked = false;
    self->Refresh();
  });
}

}  // namespace game
