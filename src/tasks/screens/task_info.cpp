#include "tasks/screens/task_info.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "res/res2.h"
#include "tasks/screens/task_box.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(TaskInfoUI, "TaskInfoUI")

void TaskInfoUI::SetData(const Ref<Task>& shown) {
  task = shown;
  if (NPC) NPC->SetPicture(Res2::Load<Sprite>(Concat("UI/NPC/", task->NPC, ".png")));
  Write(NPCName, MainData::GetIdentifyName(task->NPC));
  const Ref<TaskManager>& manager = MainData::role->TaskManager();
  // The counts of a finished task are not kept. A task whose goals are met before it is offered says what
  // must be done first.
  bool isClosed = task->IsDone() && manager->tasks_不可接.Contains(task);
  Write(目的,
        manager->tasks_历史.Contains(task) ? task->GetDescribe() : task->GetConditionShowText(isClosed));
  Write(奖励, task->GetResultShowText());
  Write(说明, task->GetDescribe());
  ShowPart(前往, manager->tasks_已接.Contains(task) && task->CanAutoGoto());
  ShowPart(领取, manager->tasks_可接.Contains(task));
  ShowPart(isNew, task->isNew);
}

// Going to a task, or accepting it, closes the task book.
static void LeaveBook(const Node& card) {
  if (auto* book = card.GetAbove<TaskBox>()) book->Close();
}

void TaskInfoUI::Button_前往_Clicked() {
  LeaveBook(Owner());
  task->AutoGoto();
}

void TaskInfoUI::Button_领取_Clicked() {
  LeaveBook(Owner());
  MainData::role->TaskManager()->Task开始激活(task);
}

}  // namespace game
