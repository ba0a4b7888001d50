// One day's tournament: a selection of eight fights for the player, and the finals of sixteen. What should
// have happened since the last look is fought when somebody asks. Used by tournaments.cpp only.
#pragma once

#include "server/competition/competition.h"

namespace server {

constexpr int kFights = 8;
constexpr int kRounds[] = {16, 8, 4, 1};  // of the finals

// A match, {a, b, id} and what both have reached then (see AtLevel), is fought with the same luck each time,
// so that it comes out the same for whoever wants to see it.
BonDocument FightMatch(World& world, int period, const BonValue& match);

// The group for that level, in a cup with groups; beginners watch the first one.
BonValue GroupOf(const World& world, const Cup& cup, int level);

class Period {
 public:
  Period(Call& call, const Cup& cup, BonDocument record)
      : call_(call),
        cup_(cup),
        record_(record),
        times_(record["times"].AsBonDocument()),
        no_(record.GetInt("no")) {}
  void Advance(int now);
  void End();  // of the day, whether or not anybody looked

 private:
  bool IsIn() const;
  int Losses() const;
  int Time(int round, const char* end = "") const;
  const BonValue Table() const { return call_.world.Tables()[cup_.name]; }
  // The neighbours' form for each cup, in percent of what they have reached.
  BonDocument Form() { return Private(call_.me).EnsureBonDocument("cups").EnsureBonDocument("form"); }
  BonDocument Finals() { return record_.EnsureBonDocument("finals"); }
  int FormOf(int uId);
  void EnterGroup();
  void Select(int now);
  std::vector<int> Rivals();
  std::vector<int> PlayersOf(int round);
  void FightRound(int round);
  const char* Prize();  // for the best place that the player has reached; none without one
  void Pay();

  Call& call_;
  const Cup& cup_;
  BonDocument record_, times_;
  int no_;
};

}  // namespace server
