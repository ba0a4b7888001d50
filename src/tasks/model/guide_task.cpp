/*
 * Turns a row of the guide table into a lesson and decides when its actions may start. The
 * constructor splits the row into conditions that offer the lesson, conditions that complete it,
 * and one ordered list of actions. CanBegin keeps state between calls: it notes when the wait
 * began and whether the lesson ever had to wait. PutOff resets that wait and sets the pause that
 * CanBegin then respects.
 */
#include "tasks/model/guide_task.h"

#include <algorithm>

#include "core/calendar.h"
#include "core/main_data.h"
#include "core/root/static_root.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/tasks.h"
#include "tasks/conditions/dungeons.h"
#include "village/village_ui.h"

namespace game {

REGISTER(GuideTask, "GuideTask")

static constexpr std::string_view kDungeons = "Dungeon:", kTreasureMap = "tm:";

static constexpr int kLater = 10 * kMinute;

bool IsPause(int until, int longest) {
  int left = until - MainData::ServerTimeInt();
  // With until 1000 and longest 600, a clock at 700 leaves 300 and pauses; at 1000 nothing is
  // left, and at 300 the 700 left exceed the longest, so neither pauses.
  return left > 0 && left <= longest;
}

GuideTask::GuideTask(const SD_MissionGuide& guide, std::vector<int>& enableDunIds)
    : id(guide.mId), NPC(guide.npcId) {
  for (std::string_view script : SplitFilled(guide.parent, ';')) {
    Ref<TaskCondition> condition = TaskCondition::Create(String(script));
    // One column feeds both lists: conditions on other tasks decide when the lesson is offered,
    // the rest when it is done.
    bool isTask = condition->Type() == TaskCondition::ConditionType::Task;
    (isTask ? activationConditions : finishConditions).push_back(condition);
  }
  if (!guide.dialog.IsEmpty()) finishActions.push_back(New<TaskAction_Dialog>(guide.dialog));
  std::string_view enable = guide.enable;
  if (enable.starts_with(kTreasureMap))
    finishActions.push_back(
        New<TaskAction_EnableTM>(ParseInt(enable.substr(kTreasureMap.size())).value_or(0)));
  else if (enable.starts_with(kDungeons))
    enableDunIds = dungeons = SplitInts(enable.substr(kDungeons.size()), ',');
  else if (!enable.empty())
    AddAction(finishActions, TaskAction_Enable::CreateTaskAction_Enable(guide.enable));
  // If this row named no dungeons, enableDunIds still holds those of an earlier row, so the order
  // in which rows are built matters.
  for (Ref<TaskAction>& step : GetGuideTaskAction(id, enableDunIds))
    AddAction(finishActions, std::move(step));
  AddRewards(finishActions, guide.reward);
}

bool GuideTask::CanBegin() {
  if (!IsDone() || IsPause(putOffUntil, kLater)) return false;
  int now = MainData::ServerTimeInt();
  // The clock starts at the first call that gets past the conditions and the pause, not when the
  // lesson is accepted.
  if (waitsSince == 0) waitsSince = now;
  bool isReady =
      std::ranges::all_of(finishActions, [&](auto& action) { return action->IsReady(now - waitsSince); });
  if (isReady) return !hasWaited || VillageUI::IsAtRest();
  hasWaited |= !StaticRoot::Instance()->gameUIRoot()->Find("WaittingUI");
  return false;
}

// Before the first stages there is next to nothing else to do.
void GuideTask::PutOff() {
  constexpr int kFirstStages = 60026;
  bool isSoon =
      putOffUntil == 0 || !TaskManager::Has(MainData::role->TaskManager()->guideTasks_历史, kFirstStages);
  putOffUntil = MainData::ServerTimeInt() + (isSoon ? kMinute : kLater);
  hasWaited = true;
  waitsSince = 0;
  // Otherwise steps already played would still count as done when the lesson begins again.
  for (const auto& action : finishActions) action->isDone = false;
}

void GuideTask::OpenDungeon(bool finished) const {
  finishConditions.ForEach<TaskCondition_Dungeon>([=](auto& condition) { condition.OpenDungeon(finished); });
}

void GuideTask::EnableFunctionOfFinished() const {
  for (const auto& action : finishActions) action->EnableFunction();
}

}  // namespace game
