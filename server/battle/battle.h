// Computes battles. A route takes two line-ups and sends the report to the client:
//
//   LineUp mine = PlayersLineUp(call.world, call.me, asked.formation);
//   LineUp theirs = EnemiesLineUp(call.world, "Dungeon.dunEnemy", "1301021,4|1301021,1");
//   BonDocument report = Fight(mine, theirs);
//   bool won = IsWon(report);
//   call.reply.Set("report", report);
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "server/battle/strength.h"

namespace server {

struct Combatant {
  int species = 0, level = 1;
  int job = 0;  // class, 1 to 6
  int race = 0;
  int skill = 0;  // special move
  int momentum = 0;
  int lifeLost = 0;  // before the battle
  String name;
  Traits traits{};
  std::vector<std::pair<int, int>> passives;  // id and value
};

struct TrainerSkill {
  int id, level;
  int firstRound, pause;  // the round of its first use, and rounds between two
};

// Slot i is in rank i / 3, counted from the enemy, and in file i % 3, counted from above.
struct LineUp {
  int uId = 0, serverId = 0;  // no player: monsters
  String name, avatar;
  int level = 0;
  int cups = 0;
  int firstStrike = 0;  // the side with more begins the first rounds
  std::array<std::optional<Combatant>, 9> slots;
  std::vector<TrainerSkill> skills;

  int Count() const;
  int Power() const;
};

// "12,,7": the player's pets by slot. Those that the player does not own are left out.
LineUp PlayersLineUp(const World& world, const BonDocument& player, const String& formation);
LineUp DefendersOf(const World& world, const BonDocument& player);
// "id,slot|id,slot" of rows like those of the dungeons' enemies; `table` may name a list in a table.
LineUp EnemiesLineUp(const World& world, const char* table, const String& enemies);

// A battle lasts at most 20 rounds; then the attacker, side A, has lost. Stars: 3, less one when half of A's
// pets have fallen, and one when less than half of their life is left.
BonDocument Fight(const LineUp& a, const LineUp& b);
bool IsWon(const BonDocument& report);  // by side A

}  // namespace server
