// Ways into the dungeons from other screens.
#include "dungeons/areas/drops.h"
#include "dungeons/areas/task_goal.h"
#include "dungeons/areas/world_map.h"
#include "ui/drop_sources.h"
#include "ui/screens.h"

namespace game {

// Where the condition can be met: on the map, at a dungeon; or nowhere now.
static void GoFor(TaskCondition* condition) {
  // The window is made later, so the callback holds a reference that keeps the condition alive
  // until then.
  Ref<TaskCondition> held(condition);
  auto lead = [held](DunAreaNewUI* screen) { screen->taskConditionDun = held; };
  if (auto* dungeon = dynamic_cast<TaskCondition_Dungeon*>(condition)) {
    DunWorldMapUI::Show({.dunId = DungeonForTask(held, 0), .diff = dungeon->diff, .done = lead});
  } else if (auto* hunt = dynamic_cast<TaskCondition_Monster*>(condition)) {
    // With 0 as the fallback, the test below stops both for a dungeon without such monsters and
    // for a hunt that has its full count.
    int runs = RunsForTask(condition, 0, 0);
    if (runs < 1) return;
    DunWorldMapUI::Show(
        {.dunId = hunt->dungeonID, .done = lead, .targetDunId = hunt->dungeonID, .preCalcTimes = runs});
  } else if (auto* stuff = dynamic_cast<TaskCondition_GiftStuff*>(condition)) {
    int dungeon = stuff->GetTagetDungeonID();
    // A dungeon's id begins with its area's: 30103 / 100 gives area 301. No dungeon is marked
    // here, as the target is 0.
    if (dungeon > 0) DunAreaNewUI::Show(lead, dungeon / 100, 0, 5, {});
  }
}

SCREEN(DunWorldMapUI, [](const Argument& condition) {
  if (auto* wanted = dynamic_cast<TaskCondition*>(condition.AsObject()))
    GoFor(wanted);
  else
    DunWorldMapUI::Show();
})

SCREEN(DunDropStuffUI, [](const Argument& what) {
  // An argument of another kind opens nothing, while the map above opens plainly without a
  // condition.
  if (auto* request = As<DropSourcesRequest>(what.AsObject()))
    DunDropStuffUI::Show(request->stuffId, request->preCalcTimes, request->onComplete);
})

}  // namespace game
