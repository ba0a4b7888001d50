// What the player did with diamonds, and the red packets that give a part of it back.
#include "server/purse.h"

namespace server {
namespace {

constexpr int kDay = 86400;

ROUTE(getMyShoppingLog, "gs", "villagecp/shopping/getMyShoppingLog", [](Call& call) {
  int begin = call.p.GetInt("beginTime");
  BonArray entries;
  for (const BonValue& entry : call.me["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt();
    if (begin <= time && time < begin + kDay) entries.Add(entry);
  }
  return BonDocument{{"myShoppingLog", entries}};
})

// Diamonds spent on each day of the festival.
BonArray Spent(Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  BonArray days;
  for (int day = rule["StartTime"].AsInt(); day < rule["SettlementEndTime"].AsInt(); day += kDay) {
    int sum = 0;
    for (const BonValue& entry : call.me["diamondLog"].AsBonArray()) {
      int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
      if (day <= time && time < day + kDay && change < 0) sum -= change;
    }
    days.Add(BonDocument{{"shoppingDate", day}, {"FBAmt", sum}});
  }
  return days;
}

BonDocument WhetherTaken(Call& call, int start) {
  return BonDocument{{"isReward", call.me.GetInt("festivalTaken") == start ? 2 : 0}};
}

ROUTE(getDailyShopping, "gs", "villagecp/shopping/getDailyShopping", [](Call& call) {
  int start = call.world.Config()["ShoppingRewardSeed"]["StartTime"].AsInt();
  return BonDocument{{"dailyShopping", Spent(call)}, {"ShoppingRewardSeed", WhetherTaken(call, start)}};
})

ROUTE(shoppingReceive, "gs", "villagecp/shopping/receive", [](Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  int start = rule["StartTime"].AsInt(), sum = 0;
  if (Now() < rule["SettlementEndTime"].AsInt() || Now() >= rule["EndTime"].AsInt())
    throw Refusal(1, "现在不能领取");
  if (call.me.GetInt("festivalTaken") == start) throw Refusal(1, "已经领取过了");
  for (const BonValue& day : Spent(call)) sum += day["FBAmt"].AsInt() * rule["RewardRate"].AsInt() / 100;
  call.me.Set("festivalTaken", start);
  Gain(call.me, "FBMoney", sum);
  return BonDocument{{"FBMoney", call.me["FBMoney"]}};
})

}  // namespace
}  // namespace server
