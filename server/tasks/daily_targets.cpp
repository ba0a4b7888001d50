// The targets of the day.
#include "data/rules/daily_targets.h"
#include "core/text/split.h"
#include "net/requests/village_a_to_f.h"
#include "server/day.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

// The targets start afresh. If there are none yet, the client makes them.
EVERY_DAY([](Call& call) {
  if (!call.me.Contains("myDailyTarget")) return;
  BonDocument day{{"uId", call.uId()}, {"dateline", Now()}, {"rewardProgress", 0}};
  for (const BonElement& count : call.me["myDailyTarget"].AsBonDocument()) {
    // Keeps the names of the counts and sets them to 0. The three fields set above are already
    // there and are passed over, or the owner and the date would become 0, too.
    if (!day.Contains(count.name.view())) day.Set(count.name, 0);
  }
  call.me.Set("myDailyTarget", day);
})

ROUTE([](Call& call, const UL_villagecp_dailytarget_create&) {
  call.me.Set("myDailyTarget", BonDocument{{"uId", call.uId()}, {"dateline", Now()}, {"rewardProgress", 0}});
})

ROUTE([](Call& call, const UL_villagecp_dailytarget_update&) {
  call.clientBooks = {"myDailyTarget"};
  BonDocument day = call.me.EnsureBonDocument("myDailyTarget");
  // The client sends totals, not differences: each value replaces the one before.
  for (const BonElement& count : call.p["items"].AsBonDocument()) day.Set(count.name, count.value);
})

ROUTE([](Call& call, const UL_villagecp_dailytarget_getReward& asked) {
  call.clientBooks = {"myDailyTarget"};
  BonDocument day = call.me.EnsureBonDocument("myDailyTarget"),
              step = call.world.Row("DailyTarget.reward", "actPercent", asked.rewardProgress);
  Need(!step.IsNone(), "没有这份奖励");
  // Holds the highest step that was paid, so steps have to be claimed upwards. After 60, both 60
  // and a skipped 30 are refused.
  Need(asked.rewardProgress > day.GetInt("rewardProgress"), "已经领过奖励了");
  int level = call.me.GetInt("level");
  // With "Gold:5;YueLi:20", the 5 goes through the rule for the player's level, while the 20 is
  // added as it is. An amount that is missing or no number counts as 0, and other names give
  // nothing.
  for (std::string_view reward : SplitFilled(step.GetString("reward").view(), ';')) {
    auto parts = Split(reward, ':');
    int value = parts.size() > 1 ? ParseInt(parts[1]).value_or(0) : 0;
    if (parts[0] == "Gold") Gain(call.me, "money", DailyTargetRules::Gold(level, float(value)));
    if (parts[0] == "YueLi") Gain(call.me, "YueLi", value);
  }
  // Without this the same step could be claimed again.
  day.Set("rewardProgress", asked.rewardProgress);
})

}  // namespace
}  // namespace server
