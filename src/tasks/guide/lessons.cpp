#include "tasks/model/guide_task.h"
namespace game {
TaskActions GuideTask::GetGuideTaskAction(int, const std::vector<int>&) {
  return {};
}
}  // namespace game
