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
  Write(目的, task->GetConditionShowText(task->IsDone()));
  Write(奖励, task->GetResultShowText());
  Write(说明, task->GetDescribe());
  bool isOffered = MainData::role->TaskManager()->tasks_可接.Contains(task);
  ShowPart(前往, !isOffered && !task->IsDone() && task->CanAutoGoto());
  ShowPart(领取, isOffered);
  ShowPart(isNew, task->isNew);
}

// The way there leaves the task book, as does the giver's first word.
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
