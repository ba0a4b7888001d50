// A fight in a dungeon, as all dungeon screens begin it: the formation window first, in which the dungeon can
// be swept as well, then the battle, then everybody who wants to know.
#pragma once

#include <functional>

#include "data/player/dungeon.h"
#include "engine/draw/sprite.h"

namespace game {

class DunArearDunItemData;

struct DungeonFight {
  Ref<DunArearDunItemData> row;
  Ref<Sprite> background;
  int sweepTimes = 5;          // runs that the sweep proposes
  bool isOnTask = false;       // the server hears which lesson or task goes on then
  bool alwaysSkips = false;    // else those who have won a star there, and may skip at all
  bool countsAsElite = false;  // for the day's targets
  std::function<void()> swept, won;
};

// Does nothing for a closed dungeon; says why when the player cannot go.
void VisitDungeon(const DungeonFight& fight);
void FightInDungeon(const DungeonFight& fight);

}  // namespace game
