#include "data/player/role.h"
#include "data/player/task_manager.h"

namespace game {

const Ref<TaskManager>& GD_Role::TaskManager() {
  if (!taskManager_) taskManager_ = New<::game::TaskManager>();
  return taskManager_;
}

}  // namespace game
