// The task's condition that leads the player through the dungeons.
#pragma once

#include "tasks/conditions/dungeons.h"

namespace game {

// None when no condition leads.
inline ITaskCondition_Dungeon* GoalOf(const Ref<TaskCondition>& condition) {
  return dynamic_cast<ITaskCondition_Dungeon*>(condition.Get());
}
// Where it leads next; `otherwise` once it is done, and without one.
int DungeonForTask(const Ref<TaskCondition>& condition, int otherwise);
// Runs that a hunt still needs at this difficulty; `otherwise` where none is on.
int RunsForTask(const Ref<TaskCondition>& condition, int difficulty, int otherwise);

}  // namespace game
