// Tells that a task has been accepted, or is done.
#pragma once

#include "tasks/screens/task_info.h"

namespace game {

class TaskMessageBox : public Component {
  TYPE(TaskMessageBox, Component)
  FIELD(taskInfoUI_接受任务, Ptr<TaskInfoUI>);
  FIELD(taskInfoUI_完成任务, Ptr<TaskInfoUI>);

  static void Show接受任务(const Ref<Task>& task, std::function<void()> callBack_closed);
  static void Show完成任务(const Ref<Task>& task, std::function<void()> callBack_closed);
  ACTION(Close);
  void Destroyed() override;

 private:
  // The member pointer picks which of the two cards is switched on and filled.
  static void Show(Ptr<TaskInfoUI> TaskMessageBox::* card, const Ref<Task>& task,
                   std::function<void()> callBack_closed);
  // If it is still set in Destroyed, the box went away without Close. An empty one makes both skip
  // their call.
  std::function<void()> callBack_closed;
};

}  // namespace game
