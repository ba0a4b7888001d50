// The nine trials before the sky world.
#include <algorithm>

#include "core/text/split.h"
#include "server/battle.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

// Lets the player fight through the trials in order, with a limited number of fights a day.
// "myGate" holds the trial to be fought next and the fights left; Gate creates it and refills the
// fights when a day has passed. A won fight goes through Win, which hands out the rewards and
// moves on to the next trial. Winning the last one adds "gateclean" to the player's open modules.
constexpr int kFirstTrial = 49001, kLastTrial = 49009, kFightsADay = 5;

BonDocument Gate(Call& call) {
  BonDocument gate = call.me.EnsureBonDocument("myGate");
  if (!gate.Contains("DunId")) {
    gate.Set("uId", call.uId());
    gate.Set("DunId", kFirstTrial);
  }
  if (gate.GetInt("resetDateline") <= Now()) {
    gate.Set("times", kFightsADay);
    // Ends at the coming midnight, whatever the hour of the first visit, so all fights return
    // together.
    gate.Set("resetDateline", call.world.StartOfToday() + kDay);
  }
  return gate;
}

// "100,999,1,2|60,20211,1,1": the chance in percent, the thing, and how many at least and at most.
void GainDrops(Call& call, const String& drops) {
  for (std::string_view entry : game::SplitFilled(drops.view(), '|')) {
    auto drop = game::SplitInts(entry, ',');
    // Each entry is drawn on its own, so one win can bring several things or none. Entries without
    // exactly four numbers are passed over.
    if (drop.size() == 4 && Chance(drop[0])) GainStuff(call.me, drop[1], Between(drop[2], drop[3]));
  }
}

void Win(Call& call, const BonValue& trial) {
  Gain(call.me, "money", trial["Money"].AsInt());
  Gain(call.me, "YueLi", trial["YueLi"].AsInt());
  GainExperience(call, trial["Exp"].AsInt());
  GainDrops(call, trial["Drops"].AsString());
  int next = trial["DunId"].AsInt() + 1;
  Gate(call).Set("DunId", next);
  // After 49009 the next id is 49010, beyond the last trial. As gateFight accepts only the stored
  // id, 49009 can't be won again and the module is added once.
  if (next <= kLastTrial) return;
  String open = call.me.GetString("moduleStatus", "");
  call.me.Set("moduleStatus", open.IsEmpty() ? "gateclean" : game::Concat(open, ",gateclean"));
}

BonValue TrialRow(Call& call, int id) {
  for (const BonValue& row : call.world.Tables()["gate"]["dun"].AsBonArray()) {
    if (row["DunId"].AsInt() == id) return row;
  }
  throw Refusal(1, "没有这个试炼");
}

ROUTE_BY_NAME(getGateInfo, "gs", "villagecp/dragon/getGateInfo", [](Call& call) {
  return BonDocument{{"myGate", Gate(call)}};
})

ROUTE_BY_NAME(gateFight, "gs", "villagecp/dragon/fight", [](Call& call) {
  BonDocument gate = Gate(call);
  int id = call.p.GetInt("DunId");
  // Only the stored trial may be fought: no skipping ahead, and no repeating one already won.
  if (id != gate.GetInt("DunId")) throw Refusal(1, "要一座岛一座岛地闯过去");
  if (gate.GetInt("times") <= 0) throw Refusal(1, "今天的次数已经用完了");
  BonValue trial = TrialRow(call, id);
  LineUp mine = PlayersLineUp(call.world, call.me, call.p.GetString("formation", ""));
  if (mine.Count() == 0) throw Refusal(1, "没有怪兽上阵");
  BonDocument report = Fight(mine, EnemiesLineUp(call.world, "gate.enemy", trial["Enemys"].AsString()));
  // A lost fight costs a try as well. The refusals above come earlier and cost none.
  gate.Set("times", gate.GetInt("times") - 1);
  bool isWon = IsWon(report);
  if (isWon) Win(call, trial);
  // The experience is passed on only after a win; a defeat reports 0.
  BonDocument user = Purse(call.me, isWon ? trial["Exp"].AsInt() : 0);
  user.Set("moduleStatus", call.me["moduleStatus"]);
  return BonDocument{{"report", report},
                     {"myGate", gate},
                     {"user", user},
                     {"myGiftStuff", call.me.EnsureBonDocument("myGiftStuff")}};
})

}  // namespace
}  // namespace server
