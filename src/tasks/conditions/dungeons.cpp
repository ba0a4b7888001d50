/*
 * Follows a list of dungeons in order and tells which of them are open, and answers for conditions
 * on monsters and collected stuff. For the list, step is the place of the next dungeon to do;
 * reports move it forward and the other methods read it.
 */
#include "tasks/conditions/dungeons.h"

#include <algorithm>

#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"

namespace game {

TaskCondition_Dungeon::TaskCondition_Dungeon(std::string_view list, int difficulty) : diff(difficulty) {
  for (std::string_view item : Split(list, ',')) {
    ConditionNumbers numbers(item);
    items.push_back(numbers.Get(0));
    // Each item overwrites this, so the last one decides; without a second number it is true.
    needWin = numbers.Get(1, 1) != 0;
  }
}

bool TaskCondition_Dungeon::Dungeon(int dungeonID, bool win, int difficulty) {
  if (difficulty != diff) return false;
  int last = int(items.size()) - 1;
  // Searches from the end, so a win further on skips what lies before it: in a list of three at
  // step 0, winning the second sets step to 2.
  for (int i = last; i >= step; --i) {
    if (items[size_t(i)] != dungeonID || win != (i < last || needWin)) continue;
    step = i + 1;
    return true;
  }
  return false;
}

int TaskCondition_Dungeon::GetTagetDungeonID(int lastTagetDungeonID) {
  bool isOnTheWay = std::find(items.begin(), items.end(), lastTagetDungeonID) != items.end();
  // Gives -1 when the last dungeon isn't in the list or nothing is left to do.
  return isOnTheWay && !IsDone() ? GetCurDungeonID() : -1;
}

void TaskCondition_Dungeon::OpenDungeon(bool finished) const {
  GD_Role& me = *MainData::role;
  for (int i = 0; i < int(items.size()); ++i) {
    (finished || i <= step ? me.openFuBens() : me.preOpenFuBens()).insert(items[size_t(i)]);
  }
}

String TaskCondition_Monster::GetShowText() {
  String text = ConditionText("Task.干掉XMN", ConditionName(monsterType, ""));
  // No ConditionText overload takes three values, so $1 and $2 are filled in here.
  return Replace(Replace(text, "$1", totalCount), "$2", tagetCount);
}

int TaskCondition_GiftStuff::CountAll() const {
  return MainData::role->GetStuffCount(giftStuffType);
}
int TaskCondition_GiftStuff::GetTagetDungeonID() const {
  return GetCount() >= tagetCount ? -1 : MainData::role->GetDropFuben(giftStuffType);
}
String TaskCondition_GiftStuff::GetShowText() {
  return WithCount(ConditionText("Task.收集m", ConditionName(giftStuffType, "")));
}

}  // namespace game
