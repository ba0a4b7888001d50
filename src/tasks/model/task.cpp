#include "tasks/model/task.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/mission.h"
#include "data/player/pet_order.h"
#include "data/player/role.h"
#include "data/seeds/tasks.h"
#include "tasks/conditions/dungeons.h"
#include "ui/dialogue.h"

namespace game {

REGISTER(Task, "Task")

// "tm:12", or a feature with the moment when it opens: "trade:1" at the end, "worship:0" at the start.
static void AddUnlock(Task& task, const String& enable) {
  auto parts = Split(enable, ':');
  // For "tm" the number is the action's argument, not a moment. A feature without a number opens
  // at the end; one whose number can't be parsed counts as 0 and opens at the start.
  int moment = parts.size() > 1 ? ParseInt(parts[1]).value_or(0) : 1;
  if (parts[0] == "tm") {
    task.finishActions.push_back(New<TaskAction_EnableTM>(moment));
  } else {
    AddAction(moment > 0 ? task.finishActions : task.activationActions,
              TaskAction_Enable::CreateTaskAction_Enable(String(parts[0])));
  }
}

Task::Task(const SD_MissionMission& mission)
    : id(mission.mId),
      NPC(mission.npcId),
      describe(mission.desc),
      dungeonStartDialog(mission.Dundialog),
      dungeonEndDialog(mission.DunDialogEnd) {
  activationConditions.AddAll(mission.parent);
  if (!mission.dialog.IsEmpty()) activationActions.push_back(New<TaskAction_Dialog>(mission.dialog));
  finishConditions.AddAll(mission.condition);
  if (!mission.dialogEnd.IsEmpty()) finishActions.push_back(New<TaskAction_Dialog>(mission.dialogEnd));
  AddRewards(finishActions, mission.reward);
  // Comes after the rewards, as finishActions keeps the order in which it is filled.
  if (!mission.enable.IsEmpty()) AddUnlock(*this, mission.enable);
}

// It has no activation conditions, so it can be accepted at once, and no actions for its start or
// end.
Task::Task(int nextLevel) : id(kLevelGoal), NPC(502), describe(Lng::GetText("Task.传送门提示")) {
  finishConditions.push_back(New<TaskCondition_UserLevel>(nextLevel));
}

// --- what the server keeps ---

BonDocument Task::GetSaveData() {
  // Asking clears the flag, so the caller must send what it gets: a second call without a new
  // change returns none.
  if (!std::exchange(changed, false)) return nullptr;
  return BonDocument{{"isView", !isNew}, {"mFile", finishConditions.Save()}};
}

void Task::LoadFromData(const TD_MissionRunning& data) {
  isNew = !data.isView;
  // Without saved text the conditions keep the state they were built with.
  if (!data.mFile.IsEmpty()) finishConditions.Load(data.mFile);
}

void Task::ClearNew() {
  // Only the first call after the task was new marks it for sending; later ones leave changed as
  // it was.
  changed |= std::exchange(isNew, false);
}

// --- texts ---

String Task::GetDescribe() const {
  return GameUtil::AdjustOldTextWithColor(GameUtil::ReplaceNameInText(describe, true, "0000ff"));
}

String Task::GetConditionShowText(bool finished) const {
  String text = "";
  if (finished) {
    for (const auto& condition : activationConditions) {
      String line = Concat(condition->GetShowText(), "\r\n");  // every earlier task gives the same line
      // The line is looked for with its line break, anywhere in the text so far. Three earlier
      // tasks with the same line thus add it once.
      if (text.view().find(line.view()) == std::string_view::npos) text = Concat(text, line);
    }
  }
  text = Concat(text, GameUtil::ReplaceNameInText(describe, true, "0000ff"));
  for (const auto& condition : finishConditions) {
    String line = condition->GetShowText();
    // A condition may have no text of its own; skipping it avoids an empty line.
    if (!line.IsNone()) text = Concat(text, "\r\n", line);
  }
  return GameUtil::AdjustOldTextWithColor(text);
}

// --- features and dungeons ---

void Task::EnableFunctionOfActivation() const {
  for (const auto& action : activationActions) action->EnableFunction();
}
void Task::EnableFunctionOfFinished() const {
  for (const auto& action : finishActions) action->EnableFunction();
}

void Task::OpenDungeon(bool finished) const {
  finishConditions.ForEach<TaskCondition_Dungeon>([=](auto& condition) { condition.OpenDungeon(finished); });
}

// When this returns false, `done` has not been handed on and the caller must continue by itself. A
// task that is done says nothing, so a closing dialogue has to be asked for before the win that
// completes the task is reported.
bool Task::ShowDungeonDialog(int dungeonID, bool isEnd, const std::function<void()>& done) const {
  const String& script = isEnd ? dungeonEndDialog : dungeonStartDialog;
  if (IsDone() || script.IsEmpty()) return false;
  bool isLast = false;
  finishConditions.ForEach<TaskCondition_Dungeon>(
      [&](auto& condition) { isLast |= condition.LastDungeonID() == dungeonID; });
  if (isLast) Dialogue::Show(script, done);
  return isLast;
}

int Task::GetTagetDungeonID(int lastTagetDungeonID) const {
  for (const auto& each : finishConditions) {
    int next = -1;
    if (auto* dungeon = dynamic_cast<TaskCondition_Dungeon*>(each.Get()))
      next = dungeon->GetTagetDungeonID(lastTagetDungeonID);
    else if (auto* stuff = dynamic_cast<TaskCondition_GiftStuff*>(each.Get()))
      next = stuff->GetTagetDungeonID();
    else if (auto* monster = dynamic_cast<TaskCondition_Monster*>(each.Get()))
      next = monster->GetTagetDungeonID(lastTagetDungeonID);
    // The first condition with a positive id wins, so their order in the row sets the order of the
    // fights. Conditions of other kinds leave next at -1 and are passed over.
    if (next > 0) return next;
  }
  return -1;
}

}  // namespace game
