/*
 * Works out from a task's condition which dungeon to lead the player to and how many runs to
 * propose.
 */
#include "dungeons/areas/task_goal.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "dungeons/areas/dungeon_rows.h"

namespace game {

// While the dungeon is locked, the last open one before it, which must be won first.
static int OpenOnTheWayTo(int dungeon, int difficulty) {
  int next = dungeon;
  for (const auto& row : RowsOfArea(dungeon / 100, difficulty)) {
    // The last match wins: for 30105 with 30101 to 30103 free, the result is 30103. If none is
    // free, it stays 30105.
    if (!row->isLock && row->dunSeed->DunId <= dungeon) next = row->dunSeed->DunId;
  }
  return next;
}

int DungeonForTask(const Ref<TaskCondition>& condition, int otherwise) {
  auto* goal = GoalOf(condition);
  if (!goal || goal->IsDone()) return otherwise;
  auto* road = dynamic_cast<TaskCondition_Dungeon*>(condition.Get());
  return road ? OpenOnTheWayTo(road->GetCurDungeonID(), road->diff) : goal->GetCurDungeonID();
}

int RunsForTask(const Ref<TaskCondition>& condition, int difficulty, int otherwise) {
  auto* hunt = dynamic_cast<TaskCondition_Monster*>(condition.Get());
  int each = hunt ? MainData::role->GetMonsterCount(hunt->dungeonID, hunt->monsterType, difficulty) : 0;
  // Divides rounding up: with 10 wanted, 2 beaten and 3 in each run, (3 + 10 - 1 - 2) / 3 gives 3
  // runs.
  return each > 0 ? (each + hunt->tagetCount - 1 - hunt->totalCount) / each : otherwise;
}

}  // namespace game
