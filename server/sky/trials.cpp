// The nine trials before the sky world.
#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/battle/battle.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr int kFirstTrial = 49001, kLastTrial = 49009, kFightsADay = 5;
constexpr const char* kPassed = "gateclean";

bool HasPassed(const BonDocument& player) {
  return HasPiece(player.GetString("moduleStatus", "").view(), ',', kPassed);
}

// Every week the sky thanks those who have passed: its shop takes no other diamonds than these.
void Thank(Call& call) {
  // skyWeek keeps the gift to one a week, although both the daily round and Win call this; who
  // passes in midweek gets the first one at once.
  BonDocument own = Private(call.me);
  if (!HasPassed(call.me) || own.GetInt("skyWeek") == call.world.Week()) return;
  own.Set("skyWeek", call.world.Week());
  Send(call.me, "orange:100", "天界的谢礼|谢谢你守护着天门。");
}

EVERY_DAY([](Call& call) {
  Thank(call);
  BonDocument gate = call.me.EnsureBonDocument("myGate");
  // Set only once, so progress lasts from day to day while the number of fights is filled up
  // again.
  if (!gate.Contains("DunId")) gate.Set("DunId", kFirstTrial);
  gate.Set("uId", call.uId());
  gate.Set("times", kFightsADay);
  gate.Set("resetDateline", call.world.StartOfToday() + kDay);
})

ROUTE([](Call& call, const UL_villagecp_dragon_getGateInfo&) { call.reply.Set("myGate", call.me["myGate"]); })

// "100,999,1,2|60,20211,1,1": the chance in percent, the thing, and how many at least and at most.
void GainDrops(Call& call, const String& drops) {
  for (std::string_view entry : SplitFilled(drops.view(), '|')) {
    auto drop = SplitInts(entry, ',');
    // Each entry is drawn by itself, so one win may bring several things or none. By the example
    // above, 20211 comes with 60 percent, and then exactly one of it. Entries without four numbers
    // are skipped.
    if (drop.size() == 4 && Chance(drop[0])) GainStuff(call.me, drop[1], Between(drop[2], drop[3]));
  }
}

// After the last trial the gate stays open.
void Win(Call& call, const BonDocument& trial) {
  Gain(call.me, "money", trial.GetInt("Money"));
  Gain(call.me, "YueLi", trial.GetInt("YueLi"));
  GainExperience(call, trial.GetInt("Exp"));
  GainDrops(call, trial.GetString("Drops", ""));
  // Stored even after the last trial: 49009 leaves 49010 here. As fight takes only the stored
  // DunId, no passed trial can be fought again for its rewards.
  int next = trial.GetInt("DunId") + 1;
  call.me["myGate"].AsBonDocument().Set("DunId", next);
  if (next <= kLastTrial) return;
  String open = call.me.GetString("moduleStatus", "");
  // The flag must be in place before Thank, which does nothing for players without it.
  call.me.Set("moduleStatus", open.IsEmpty() ? kPassed : Concat(open, ",", kPassed));
  Thank(call);
}

ROUTE([](Call& call, const UL_villagecp_dragon_fight& asked) {
  BonDocument gate = call.me["myGate"].AsBonDocument();
  Need(asked.DunId == gate.GetInt("DunId"), "要一座岛一座岛地闯过去");
  Need(gate.GetInt("times") > 0, "今天的次数已经用完了");
  BonDocument trial = call.world.Row("gate.dun", "DunId", asked.DunId);
  Need(!trial.IsNone(), "没有这个试炼");
  LineUp mine = PlayersLineUp(call.world, call.me, asked.formation);
  Need(mine.Count() > 0, "没有怪兽上阵");
  BonDocument report = Fight(mine, EnemiesLineUp(call.world, "gate.enemy", trial.GetString("Enemys")));
  // A fight counts whether won or lost, but only after all checks, so a refused request costs
  // none.
  gate.Set("times", gate.GetInt("times") - 1);
  if (IsWon(report)) Win(call, trial);
  call.reply.Set("report", report);
})

}  // namespace
}  // namespace server
