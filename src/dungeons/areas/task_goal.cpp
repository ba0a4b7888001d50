#include "dungeons/areas/task_goal.h"

#include "core/main_data.h"
#include "data/player/role.h"

namespace game {

int DungeonForTask(const Ref<TaskCondition>& condition, int otherwise) {
  auto* goal = GoalOf(condition);
  return goal && !goal->IsDone() ? goal->GetCurDungeonID() : otherwise;
}

int RunsForTask(const Ref<TaskCondition>& condition, int difficulty, int otherwise) {
  auto* hunt = dynamic_cast<TaskCondition_Monster*>(condition.Get());
  int each = hunt ? MainData::role->GetMonsterCount(hunt->dungeonID, hunt->monsterType, difficulty) : 0;
  return each > 0 ? (each + hunt->tagetCount - 1 - hunt->totalCount) / each : otherwise;
}

}  // namespace game
