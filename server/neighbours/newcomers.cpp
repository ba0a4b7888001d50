/*
 * Finds neighbours who can start within a range of levels. Newcomer first lets the world move
 * somebody in; only if that gives nobody does it send one back to the beginning, picked at random
 * among those who have outgrown the range and have no ties. LetBeginnersMoveIn repeats this until
 * five neighbours are at level 10 or below, or nobody can be found.
 */
#include "server/neighbours/newcomers.h"

#include <algorithm>

#include "server/draws.h"
#include "server/guild/guild.h"
#include "server/marriage/marriage.h"
#include "server/social/mentors.h"

namespace server {

// Whether a player has ties with this neighbour.
static bool IsTied(World& world, BonDocument neighbour) {
  int uId = neighbour.GetInt("uId");
  BonDocument guild = GuildOf(world, uId);
  return CountShips(neighbour, "uIdA", kCurrent) > 0 || CountShips(neighbour, "uIdM", kCurrent) > 0 ||
         !CoupleOf(world, uId).IsNone() || !Others(neighbour, "friends").empty() ||
         (!guild.IsNone() && HasPlayers(world, guild));
}

int Newcomer(World& world, int from, int to) {
  if (int uId = world.MoveIn(); uId > 0) return uId;
  std::vector<int> free;
  for (int uId : world.Players()) {
    BonDocument who = world.WhoIs(uId);
    if (who.IsNone() || who.GetInt("level") < from || who.GetInt("level") > to) continue;
    BonDocument player = world.Player(uId);
    // WhoIs gave the first level, this is the present one: for a range up to 10, somebody who
    // began at 8 qualifies at 14, but not at 9.
    if (player.GetInt("level") > to && !IsTied(world, player)) free.push_back(uId);
  }
  if (free.empty()) return 0;
  int chosen = Random::Pick(free);
  BeginAnew(world, world.Player(chosen));
  return chosen;
}

void LetBeginnersMoveIn(World& world) {
  constexpr int kWanted = 5, kHighest = 10;
  auto isBeginner = [&](int uId) {
    BonDocument player = world.Player(uId);
    return IsNeighbour(player) && player.GetInt("level") <= kHighest;
  };
  auto here = std::ranges::count_if(world.Players(), isBeginner);
  while (here < kWanted) {
    int uId = Newcomer(world, 1, kHighest);
    if (uId == 0) return;
    here += isBeginner(uId);
  }
}

}  // namespace server
