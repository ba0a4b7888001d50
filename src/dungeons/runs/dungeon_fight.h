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
  bool isOnTask = false;       // the server is sent the current lesson or task
  bool alwaysSkips = false;    // otherwise only players with a star there who may skip at all
  bool countsAsElite = false;  // for the day's targets
  std::function<void()> swept, won;
};

// Does nothing for a closed dungeon; says why when the player cannot go.
void VisitDungeon(const DungeonFight& fight);
void FightInDungeon(const DungeonFight& fight);

}  // namespace game
