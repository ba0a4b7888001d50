// Running through a dungeon, as all dungeon screens do it: may the player, what it costs, what it brought,
// and who is told of it.
#pragma once

#include <functional>

#include "data/player/dungeon.h"
#include "engine/draw/sprite.h"

namespace game {

class BonDocument;

// False, and the player is told why: the bag is full, or there is too little stamina.
bool MayRunDungeon(const SD_DunDungeon& dungeon, int dunDiff);

// What the reply to a run or a sweep brought, now in the player's hands; one record for each run won.
List<Ref<TD_DunFightRecord>> TakeDungeonRecords(const BonDocument& reply);

void CountForDailyTarget(int dunDiff, int runs);

}  // namespace game
