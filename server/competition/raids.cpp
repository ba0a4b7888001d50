// Rivals who attack the player's defence while nobody is at home. Their battles are kept for a while.
#include <algorithm>

#include "core/text/split.h"
#include "server/competition/competition.h"
#include "server/draws.h"
#include "server/neighbours/neighbours.h"

namespace server {

using game::Concat;

namespace {

BonDocument Raids(BonDocument player) {
  return Private(player).EnsureBonDocument("raids");
}

String Species(const BonDocument& player) {
  std::string text;
  for (int id : game::SplitInts(player.GetString("myformation", "").view(), ',')) {
    BonValue species = player["mypets"][Concat(id)]["pId"];
    if (!species.IsNone()) text += Concat(text.empty() ? "" : ",", species.AsInt());
  }
  return text;
}

void Keep(BonDocument player, const BonDocument& entry, const BonDocument& report) {
  constexpr int kKept = 8;
  int id = entry.GetInt("id");
  BonDocument entries = player.EnsureBonDocument("myLadderAttack");
  BonDocument reports = Raids(player).EnsureBonDocument("reports");
  entries.Set(Concat(id), entry);
  reports.Set(Concat(id), report);
  entries.Remove(Concat(id - kKept));
  reports.Remove(Concat(id - kKept));
}

// The cups that it brings the player, or costs.
int Attack(Call& call, const BonDocument& rival, bool isRevenge) {
  BonDocument player = call.me;
  LineUp theirs = DefendersOf(call.world, rival);
  LineUp mine = DefendersOf(call.world, player);
  BonDocument report = Fight(theirs, mine);
  bool held = !IsWon(report);
  int change =
      held ? CupsFor(mine.cups, theirs.cups) / 2 : -std::min(mine.cups, CupsFor(theirs.cups, mine.cups) / 2);
  Keep(player,
       {{"id", World::NextId(player, "raid")},
        {"myCup", mine.cups},
        {"myFMonsters", Species(player)},
        {"fuId", rival["uId"]},
        {"fsId", rival["serverId"]},
        {"fuName", rival["uName"]},
        {"fuAvatar", rival["uAvatar"]},
        {"fCup", theirs.cups},
        {"fFMonsters", Species(rival)},
        {"win", held},
        {"cup", change},
        {"dateline", Now() - Between(60, 3000)},
        {"revenged", isRevenge ? kWasRevenge : kOpen}},
       report);
  ChangeCups(call.world, player, change);
  ChangeCups(call.world, rival, -change);
  if (held) Gain(player["myLadder"].AsBonDocument(), "leagueDTimes", 1);
  return change;
}

}  // namespace

void NoteBeaten(BonDocument player, int uId) {
  Raids(player).Set("beaten", uId);
}

void LetRivalsAttack(Call& call) {
  constexpr int kPause = 3 * 3600, kMost = 3, kShield = 3600;
  BonDocument raids = Raids(call.me), ladder = Ladder(call);
  if (ladder.GetInt("status") == kRewardWaits) return;
  int last = raids.Contains("time") ? raids.GetInt("time") : Now() - kPause;
  int count = std::min(kMost, (Now() - last) / kPause);
  bool hasDefence = !Species(call.me).IsEmpty();
  if (count < 1 || !hasDefence) return;
  raids.Set("time", Now());
  for (int i = 0; i < count && ladder.GetInt("shieldDateline") <= Now(); ++i) {
    int beaten = raids.GetInt("beaten");
    raids.Set("beaten", 0);
    int change = Attack(call, beaten > 0 ? PlayerBy(call.world, beaten) : PickRival(call), beaten > 0);
    if (change < 0) ladder.Set("shieldDateline", Now() + kShield);
  }
  Ladder(call);  // the place has changed
}

BonDocument Defence(Call& call, int id) {
  BonDocument report = Raids(call.me)["reports"][Concat(id)].AsBonDocument();
  Need(!report.IsNone(), "这场战斗的记录已经没有了");
  return report;
}

}  // namespace server
