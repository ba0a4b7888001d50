// The nine trials before the sky world.
#include <algorithm>

#include "core/text/split.h"
#include "server/battle.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

constexpr int kFirstTrial = 49001, kLastTrial = 49009, kFightsADay = 5, kDay = 86400;

BonDocument Gate(Request& ask) {
  BonDocument gate = ask.player.EnsureBonDocument("myGate");
  if (!gate.Contains("DunId")) {
    gate.Set("uId", ask.uId());
    gate.Set("DunId", kFirstTrial);
  }
  if (gate.GetInt("resetDateline") <= Now()) {
    gate.Set("times", kFightsADay);
    gate.Set("resetDateline", ask.world.StartOfToday() + kDay);
  }
  return gate;
}

// "100,999,1,2|60,20211,1,1": the chance in percent, the thing, and how many at least and at most.
void GainDrops(Request& ask, const String& drops) {
  for (std::string_view entry : game::SplitFilled(drops.view(), '|')) {
    auto drop = game::SplitInts(entry, ',');
    if (drop.size() == 4 && Chance(drop[0])) GainStuff(ask.player, drop[1], Between(drop[2], drop[3]));
  }
}

void Win(Request& ask, const BonValue& trial) {
  Gain(ask.player, "money", trial["Money"].AsInt());
  Gain(ask.player, "YueLi", trial["YueLi"].AsInt());
  GainExperience(ask, trial["Exp"].AsInt());
  GainDrops(ask, trial["Drops"].AsString());
  int next = trial["DunId"].AsInt() + 1;
  Gate(ask).Set("DunId", next);
  if (next <= kLastTrial) return;
  String open = ask.player.GetString("moduleStatus", "");
  ask.player.Set("moduleStatus", open.IsEmpty() ? "gateclean" : game::Concat(open, ",gateclean"));
}

BonValue TrialRow(Request& ask, int id) {
  for (const BonValue& row : ask.world.Tables()["gate"]["dun"].AsBonArray()) {
    if (row["DunId"].AsInt() == id) return row;
  }
  throw Refusal(1, "没有这个试炼");
}

ROUTE(getGateInfo, "gs", "villagecp/dragon/getGateInfo", [](Request& ask) {
  return BonDocument{{"myGate", Gate(ask)}};
})

ROUTE(gateFight, "gs", "villagecp/dragon/fight", [](Request& ask) {
  BonDocument gate = Gate(ask);
  int id = ask.p.GetInt("DunId");
  if (id != gate.GetInt("DunId")) throw Refusal(1, "要一座岛一座岛地闯过去");
  if (gate.GetInt("times") <= 0) throw Refusal(1, "今天的次数已经用完了");
  BonValue trial = TrialRow(ask, id);
  LineUp mine = PlayersLineUp(ask.world, ask.player, ask.p.GetString("formation", ""));
  if (mine.Count() == 0) throw Refusal(1, "没有怪兽上阵");
  BonDocument report = Fight(mine, EnemiesLineUp(ask.world, "gate.enemy", trial["Enemys"].AsString()));
  gate.Set("times", gate.GetInt("times") - 1);
  bool isWon = IsWon(report);
  if (isWon) Win(ask, trial);
  BonDocument user = Purse(ask.player, isWon ? trial["Exp"].AsInt() : 0);
  user.Set("moduleStatus", ask.player["moduleStatus"]);
  return BonDocument{{"report", report},
                     {"myGate", gate},
                     {"user", user},
                     {"myGiftStuff", ask.player.EnsureBonDocument("myGiftStuff")}};
})

}  // namespace
}  // namespace server
