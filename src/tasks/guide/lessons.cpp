// Which steps belong to which lesson.
#include "tasks/guide/steps.h"
#include "tasks/model/guide_task.h"

namespace game {

TaskActions GuideTask::GetGuideTaskAction(int id, const std::vector<int>& dunIds) {
  switch (id) {
    case 60006:
      return {GuideTaskAction_RemoveObstacle(15, 22), GuideTaskAction_RemoveObstacle(17, 23)};
    case 60007:
      // The number 2001 runs through this lesson and the next three: what is built here is what
      // they finish, settle and collect from. Change it in all four; 2002 links the two after them
      // in the same way.
      return {GuideTaskAction_Build(2001, 19, 15)};
    case 60008:
      return {GuideTaskAction_BuildOver(2001)};
    case 60009:
      return {GuideTaskAction_SetPet(2001)};
    case 60010:
      return {GuideTaskAction_Collect(2001)};
    case 60011:
      return {GuideTaskAction_Build(2002, 19, 13)};
    case 60012:
      return {GuideTaskAction_SetPet(2002)};
    // Both lessons share one planting step, whose 4001 must match the one in 60031.
    case 60021:
    case 60032:
      return {GuideTaskAction_Plant(4001, 8001)};
    case 60031:
      return {GuideTaskAction_PlantOver(4001)};
    default:
      return {};
  }
}

}  // namespace game
