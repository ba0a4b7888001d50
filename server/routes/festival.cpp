// What the player did with diamonds, and the red packets that give a part of it back.
#include "server/activities.h"
#include "server/purse.h"

namespace server {

// The value of isReward once the packet is taken; 0 means not taken. Festival writes it, and the
// receiving route compares with it.
static constexpr int kTaken = 2;

namespace {

ROUTE_BY_NAME(getMyShoppingLog, "gs", "villagecp/shopping/getMyShoppingLog", [](Call& call) {
  int begin = call.p.GetInt("beginTime");
  BonArray entries;
  for (const BonValue& entry : Private(call.me)["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt();
    // The window is one day from beginTime, with its end left out, so an entry exactly on the
    // boundary belongs to the next day only.
    if (begin <= time && time < begin + kDay) entries.Add(entry);
  }
  return BonDocument{{"myShoppingLog", entries}};
})

// Diamonds spent on each day of the festival.
BonArray Spent(Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  BonArray days;
  // Days are counted in steps from StartTime and not from midnight. The last one is the last that
  // begins before SettlementEndTime.
  for (int day = rule["StartTime"].AsInt(); day < rule["SettlementEndTime"].AsInt(); day += kDay) {
    int sum = 0;
    for (const BonValue& entry : Private(call.me)["diamondLog"].AsBonArray()) {
      int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
      // Spending is logged as a negative change, so subtracting it gives a positive sum: -30 and
      // -20 make 50. Diamonds gained are left out.
      if (day <= time && time < day + kDay && change < 0) sum -= change;
    }
    days.Add(BonDocument{{"shoppingDate", day}, {"FBAmt", sum}});
  }
  return days;
}

ROUTE_BY_NAME(getDailyShopping, "gs", "villagecp/shopping/getDailyShopping", [](Call& call) {
  return BonDocument{{"dailyShopping", Spent(call)}, {"ShoppingRewardSeed", Festival(call)}};
})

ROUTE_BY_NAME(shoppingReceive, "gs", "villagecp/shopping/receive", [](Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  int start = rule["StartTime"].AsInt(), sum = 0;
  // The packet opens when the days counted by Spent are over and closes at EndTime, that second
  // already excluded.
  if (Now() < rule["SettlementEndTime"].AsInt() || Now() >= rule["EndTime"].AsInt())
    throw Refusal(1, "现在不能领取");
  if (Festival(call).GetInt("isReward") == kTaken) throw Refusal(1, "已经领取过了");
  // The percentage is rounded down for each day, not for the total: two days of 155 at 10 percent
  // give 15 + 15 = 30, where 310 together would give 31.
  for (const BonValue& day : Spent(call)) sum += day["FBAmt"].AsInt() * rule["RewardRate"].AsInt() / 100;
  // The festival's start is stored rather than a flag, so a later festival with another StartTime
  // can be claimed without resetting anything.
  Private(call.me).Set("festivalTaken", start);
  Gain(call.me, "FBMoney", sum);
  return BonDocument{{"FBMoney", call.me["FBMoney"]}};
})

}  // namespace

BonDocument Festival(Call& call) {
  // A copy is needed because isReward differs from player to player, while the configuration
  // serves them all.
  BonDocument festival = CopyOf(call.world.Config()["ShoppingRewardSeed"].AsBonDocument());
  bool isTaken = Private(call.me).GetInt("festivalTaken") == festival.GetInt("StartTime");
  festival.Set("isReward", isTaken ? kTaken : 0);
  return festival;
}

}  // namespace server
