// How players compete. The neighbours are the rivals, so there always are some.
#pragma once

#include "data/rules/ladder.h"
#include "server/battle/battle.h"
#include "server/purse.h"

namespace server {

// At log-in: the player's records of all contests, so that the island knows what can be done. `reply` gets
// the tournaments.
void PrepareCompetition(Call& call, BonDocument reply);

// --- the ladder, see competition/ladder.cpp ---

using enum game::LadderRules::Season;
enum Revenge { kOpen, kAvenged, kWasRevenge, kFailed };  // for a lost defence, as the client numbers it

// The player's record, brought up to date: the season that has ended, the new place. Ask for it again once
// cups have changed.
BonDocument PreparedLadder(Call& call);
// By cups, the best first. tier: 0 for all of them.
std::vector<BonDocument> Ranking(World& world, int tier);
// Somebody with a defence, and with as many cups as the player is ready for.
BonDocument PickRival(Call& call);
BonDocument PickRaider(Call& call);  // a neighbour: only these attack by themselves
// How many cups a victory brings, by the cups that both have.
int CupsFor(int winner, int loser);
int CupsOf(const World& world, BonDocument player);
void ChangeCups(const World& world, BonDocument player, int change);
// Rivals who came while the player was away.
void LetRivalsAttack(Call& call);
// A fight against the player's defence, with the cups before it and those that it brought or cost him.
struct Raid {
  String formation;  // the rival's
  int cups, rivalsCups, change;
  bool isRevenge;
  int time = Now();
};
void NoteRaid(BonDocument player, const BonDocument& rival, const BonDocument& report, const Raid& raid);
void ForgetOldRaids(BonDocument player);  // at the login: until the next one the client shows them
BonDocument Defence(Call& call, int id);  // their battle's report
// Cups of rivals, in percent of the player's own: the more of his fights he wins, the stronger they are.
int ReadyFor(const BonDocument& player);
void NoteFight(BonDocument player, const BonDocument& rival, bool isWon);  // one that he began

// --- convoys, see competition/convoys.cpp ---

// The player's record: the ship that waits or sails, and today's counts.
BonDocument Convoy(Call& call);
// Those that can be seen now, the player's own among them, as the client's list wants them.
BonArray Convoys(Call& call);
// Another player's convoy that is under way; refuses when it has arrived.
BonDocument ConvoyOf(Call& call, int uId);
int AnyShip(Call& call);  // drawn from those that the level of the player's office allows

// --- tournaments, see competition/tournaments.cpp ---

// One of the two, "MasterFight" or "NewFight". There is one of each every day.
struct Cup {
  const char *name, *times, *title;
  int dayStart;  // seconds after midnight
  int minLevel, maxLevel;
  bool isOverEarly = false;  // hours before the next one's day begins
};
extern const Cup kMasterCup, kNewcomersCup;

BonDocument Tournament(Call& call, const Cup& cup);  // as the client knows it, with all that has happened
// Begins tomorrow's when today's is over and the player isn't in it. Its finals must not be on the screen.
void LookForNext(Call& call, const Cup& cup);
// From when to when the player can enrol; nothing if he may not, or is in it already.
std::pair<int, int> EnrolmentFor(const Call& call, const Cup& cup);
void Enrol(Call& call, const Cup& cup);
String TitleOf(Call& call, int uId);  // of whoever won the last newcomers' cup; none for others
BonDocument MatchReport(Call& call, const Cup& cup, int id);

}  // namespace server
