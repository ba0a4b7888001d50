// The other players of the local world, so that a newcomer has friends to find, islands to visit and rivals
// to fight. people/neighbours.txt says who they are; the rest follows from their level. Each has a record
// like any player's, made when it is first asked for (World::Player) and kept from then on.
//
// Their level follows the date, as that of somebody who plays every day. It is worked out again each day and
// never saved: a date that was wrong for a while leaves nothing behind. What is saved is how much one has
// learned from a master, and since when: a graduate goes on from there. The higher of the two levels counts.
#pragma once

#include "server/call.h"

namespace server {

BonDocument MakeNeighbour(const BonDocument& row);  // one who moves in today, before LetGrow

constexpr const char* kDaysHere = "daysHere";             // age in days at which the record was last updated
constexpr const char* kLearned = "learned";               // the level that he owes to lessons
constexpr const char* kByVisits = "byVisits";             // how many levels of his statue came from visits
void LetGrow(const World& world, BonDocument neighbour);  // as far as he is by now, with all that he owns
// Raises a player to this level, with pets and island. A neighbour counts as taught, and stays that high.
void GrowUp(const World& world, BonDocument player, int level);
void BeginAnew(const World& world, BonDocument neighbour);  // as he was when he moved in
int LevelSince(const World& world, const BonDocument& player);

// --- what they fight with, see neighbours/belongings.cpp ---

// All this follows from one number: the level. Above the highest one it goes on in steps of research.
int Reached(const BonDocument& neighbour);
int MostReached(const World& world);  // with all research done
void Equip(const World& world, BonDocument player, int reached);
// A copy of the neighbour, equipped for that level but still showing his own. Players are returned as is.
BonDocument AtLevel(const World& world, const BonDocument& player, int reached);

// For what neighbours do again and again: how many seconds of each period this one is ahead of others.
int OwnTime(const BonDocument& neighbour, int period);

// Buildings, fields, decorations and trees, as a player of that level would have them.
void SettleIsland(const World& world, BonDocument player);

// What other players see of one, wherever players are listed.
BonDocument Base(const BonDocument& player);
BonArray Bases(World& world, const std::vector<int>& uIds);

// Refuses an unknown one.
BonDocument PlayerBy(World& world, int uId);

}  // namespace server
