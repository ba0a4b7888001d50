/*
 * Opens a pop-up that shows one of two task cards and keeps a callback for its closing. The two
 * public entries differ only in the card they point to. Close runs the callback; if the box is
 * destroyed with the callback still held, the task manager is told to put off instead.
 */
#include "tasks/screens/task_message_box.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(TaskMessageBox, "TaskMessageBox")

using Hide = UIManager::PopHideViewType;

void TaskMessageBox::Show接受任务(const Ref<Task>& task, std::function<void()> callBack_closed) {
  Show(&TaskMessageBox::taskInfoUI_接受任务, task, std::move(callBack_closed));
}
void TaskMessageBox::Show完成任务(const Ref<Task>& task, std::function<void()> callBack_closed) {
  Show(&TaskMessageBox::taskInfoUI_完成任务, task, std::move(callBack_closed));
}

void TaskMessageBox::Show(Ptr<TaskInfoUI> TaskMessageBox::* card, const Ref<Task>& task,
                          std::function<void()> callBack_closed) {
  auto* box = UIManager::AddUI("UI/Task/TaskMessageBox", Hide::Alpha变换, 0.2f)->Get<TaskMessageBox>();
  box->callBack_closed = std::move(callBack_closed);
  (box->*card)->Owner().SetActive(true);
  (box->*card)->SetData(task);
}

void TaskMessageBox::Close() {
  // Emptied before it runs, so that Destroyed finds nothing left and doesn't call PutOff after a
  // regular close.
  if (auto closed = std::exchange(callBack_closed, {})) closed();
  UIManager::RemoveUI(&Owner(), Hide::Alpha变换, 0.2f);
}

void TaskMessageBox::Destroyed() {
  if (callBack_closed && MainData::role) MainData::role->TaskManager()->PutOff();
}

}  // namespace game
