// Conditions about other tasks.
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "tasks/conditions/live.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"

namespace game {

// Lessons have numbers and a list of their own; achievements always count.
static bool IsIn(const List<Ref<Task>>& tasks, int id) {
  constexpr int kFirstLesson = 60000, kFirstAchievement = 61000;
  if (id >= kFirstAchievement) return true;
  if (id < kFirstLesson) return TaskManager::Has(tasks, id);
  return TaskManager::Has(MainData::role->TaskManager()->guideTasks_历史, id);
}

bool TaskCondition_Task::IsDone() {
  return IsIn(MainData::role->TaskManager()->tasks_历史, taskID);
}
bool TaskCondition_TaskActived::IsDone() {
  return IsIn(MainData::role->TaskManager()->tasks_已接, taskID);
}

}  // namespace game
