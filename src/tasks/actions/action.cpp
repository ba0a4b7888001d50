/*
 * Carries out the dialogue and unlocking actions and works on whole lists of actions. AddRewards
 * turns a script into actions, RunActions starts them one at a time, and the callback of each
 * leads back into RunActions for the next. JoinFeatures and JoinRewards read the same lists
 * without running them, to collect feature ids or lines of text.
 */
#include "tasks/actions/action.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "engine/log.h"
#include "ui/boxes/info_box.h"
#include "ui/dialogue.h"

namespace game {

void TaskAction_Dialog::Action(const Callback& callBack_done) {
  // The last callback puts the task off and does not call `callBack_done`, so the actions behind
  // this one do not start from there.
  Dialogue::Show(script, callBack_done, [] {
    if (MainData::role) MainData::role->TaskManager()->PutOff();
  });
}

// --- features ---

TaskAction_Enable::TaskAction_Enable(Ref<EnableInfo> feature) : enableInfo(std::move(feature)) {}
// Defined here because the header only declares EnableInfo, and releasing the Ref needs the full
// type.
TaskAction_Enable::~TaskAction_Enable() = default;

Ref<TaskAction> TaskAction_Enable::CreateTaskAction_Enable(const String& name) {
  Ref<EnableInfo> feature = MainData::role->Enable()->GetEnableInfoByName(ToLower(name));
  if (feature) return New<TaskAction_Enable>(feature);
  // An unknown name is logged and gives none, which AddAction leaves out of a list.
  LogWarning("未识别激活 ", name);
  return {};
}

String TaskAction_Enable::GetShowText() const {
  return Replace(Lng::GetText("Task.开启M功能"), "$0", enableInfo->Name());
}
void TaskAction_Enable::EnableFunction() const {
  enableInfo->SetEnabled(true);
}
void TaskAction_Enable::Action(const Callback& callBack_done) {
  EnableFunction();
  if (callBack_done) callBack_done();
}

String TaskAction_EnableTM::GetShowText() const {
  return Replace(Lng::GetText("Task.藏宝图M"), "$0", MainData::GetIdentifyName(tmID));
}
void TaskAction_EnableTM::EnableFunction() const {
  MainData::role->tmEnableManager().Enable(tmID);
}
void TaskAction_EnableTM::Action(const Callback& callBack_done) {
  EnableFunction();
  String text = Replace(Lng::GetText("Task.得到藏宝图M"), "$0", MainData::GetIdentifyName(tmID));
  // The box gets the callback, so the next action waits for it. The map itself is already unlocked
  // at this point.
  InfoBox::Show(text, 1, InfoBox::BgColor::黑, InfoBox::Icon::信息, InfoBox::Sound::无, callBack_done, true);
}

// --- lists of them ---

void RunActions(const Ref<Object>& owner, const TaskActions& actions, const TaskAction::Callback& done,
                bool (*isSkipped)(const TaskAction&)) {
  for (const Ref<TaskAction>& action : actions) {
    // Run sets `isDone` before the action starts, so each pass can begin at the front: with A
    // done, B is started, and its callback finds A and B done and starts C.
    if (action->isDone || (isSkipped && isSkipped(*action))) continue;
    // The callback copies `owner` but holds `actions` by reference, so `owner` must be the object
    // that keeps the list alive.
    return action->Run([=, &actions] { RunActions(owner, actions, done, isSkipped); });
  }
  // Reached when nothing is left to start, and at once for an empty list.
  if (done) done();
}

void AddAction(TaskActions& actions, Ref<TaskAction> action) {
  if (action) actions.push_back(std::move(action));
}

void AddRewards(TaskActions& actions, const String& scripts) {
  for (std::string_view script : SplitFilled(scripts, ';')) {
    AddAction(actions, TaskAction::Create(String(script)));
  }
}

String JoinFeatures(const TaskActions& actions) {
  String ids;
  for (const Ref<TaskAction>& action : actions) {
    if (action->Type() != TaskAction::ActionType::激活) continue;
    // The cast relies on 激活 being returned only by TaskAction_Enable or a class derived from it.
    const String& id = static_cast<TaskAction_Enable&>(*action).enableInfo->Id();
    ids = ids.IsNone() ? id : String(Concat(ids, ",", id));
  }
  return ids;
}

String JoinRewards(const TaskActions& actions, const char* separator) {
  // Starts empty and not as none, so the result can be used as text even when no action has a
  // line, as with dialogues.
  String lines = "";
  for (const Ref<TaskAction>& action : actions) {
    String line = action->GetShowText();
    if (!line.IsNone()) lines = lines.IsEmpty() ? line : String(Concat(lines, separator, line));
  }
  return lines;
}

}  // namespace game
