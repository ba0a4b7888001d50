// Running through a dungeon, as all dungeon screens do it: may the player, what it costs, what it brought,
// and who is told of it.
#pragma once

#include <functional>

#include "data/player/dungeon.h"
#include "engine/draw/sprite.h"

namespace game {

class BonDocument;

bool CanRunDungeon(const SD_DunDungeon& dungeon, int dunDiff);
// False, and the player is told why: there is too little stamina, or the bag is full. Of two reasons the
// player hears the first.
enum class FirstCheck { Stamina, Bag };
bool MayRunDungeon(const SD_DunDungeon& dungeon, int dunDiff, FirstCheck first = FirstCheck::Stamina);

// What the reply to a run or a sweep brought, now in the player's hands; one record for each run won.
List<Ref<TD_DunFightRecord>> TakeDungeonRecords(const BonDocument& reply);

void CountForDailyTarget(int dunDiff, int runs);

}  // namespace game
