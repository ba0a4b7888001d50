/*
 * Shows the player's tasks on four pages, one for each list of the manager, and draws the rows and
 * the faces of those who give tasks. Pages read the manager's lists when they are switched on.
 * Closing the box marks the tasks as seen.
 */
#include "tasks/screens/task_box.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "res/res2.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(TaskBox, "TaskBox")
REGISTER(TaskListItem, "TaskListItem")
REGISTER(MenuNPCListItem, "MenuNPCListItem")
SCREEN(TaskBox, [](const Argument&) { TaskBox::Show(); })

using Hide = UIManager::PopHideViewType;

// Fetched anew each time, so the box follows the current role.
static const Ref<TaskManager>& Manager() {
  return MainData::role->TaskManager();
}

void TaskBox::Show() {
  UIManager::AddUI("UI/Task/TaskBox", Hide::上下浮动, 0.2f);
}

static void ShowPage(ListView& list, const List<Ref<Task>>& tasks, bool enabled) {
  list.Owner().SetActive(enabled);
  // A hidden page gets no data; it catches up when it is shown again.
  if (enabled) list.SetDataSource(tasks);
}

void TaskBox::Refresh_已接任务(bool enabled) {
  ShowPage(*listView_已接任务, Manager()->tasks_已接, enabled);
}
void TaskBox::Refresh_可接任务(bool enabled) {
  ShowPage(*listView_可接任务, Manager()->tasks_可接, enabled);
}
void TaskBox::Refresh_历史任务(bool enabled) {
  ShowPage(*listView_历史任务, Manager()->tasks_历史, enabled);
}
void TaskBox::Refresh_所有任务(bool enabled) {
  ShowPage(*listView_所有任务, Manager()->tasks, enabled);
}

void TaskBox::Close() {
  // Covers all tasks, whichever page was open. Those that were new become changed, so their next
  // save carries the mark.
  for (const Ref<Task>& task : Manager()->tasks) task->ClearNew();  // seen, done or not
  UIManager::RemoveUI(&Owner(), Hide::上下浮动, 0.2f);
}

void TaskListItem::Refresh() {
  // The level goal is no real task: it swaps the normal page for a plain line of text.
  bool isLevelGoal = data->id == Task::kLevelGoal;
  page正常->SetActive(!isLevelGoal);
  说明->Owner().SetActive(isLevelGoal);
  说明->SetText(data->GetConditionShowText(false));
  taskInfoUI->SetData(data);
}

void MenuNPCListItem::Refresh() {
  // The id is the file name: 502 loads UI/NPC/502.png.
  头像->SetPicture(Res2::Load<Sprite>(Concat("UI/NPC/", data->NPC, ".png")));
}
void MenuNPCListItem::Clicked() {
  Manager()->Task开始激活(data);
}

}  // namespace game
