// What the player did with diamonds, and the red packets that give a part of it back.
#include "server/purse.h"

namespace server {
namespace {

constexpr int kDay = 86400;

ROUTE(getMyShoppingLog, "gs", "villagecp/shopping/getMyShoppingLog", [](Request& ask) {
  int begin = ask.p.GetInt("beginTime");
  BonArray entries;
  for (const BonValue& entry : ask.player["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt();
    if (begin <= time && time < begin + kDay) entries.Add(entry);
  }
  return BonDocument{{"myShoppingLog", entries}};
})

// Diamonds spent on each day of the festival.
BonArray Spent(Request& ask) {
  const BonValue rule = ask.world.Config()["ShoppingRewardSeed"];
  BonArray days;
  for (int day = rule["StartTime"].AsInt(); day < rule["SettlementEndTime"].AsInt(); day += kDay) {
    int sum = 0;
    for (const BonValue& entry : ask.player["diamondLog"].AsBonArray()) {
      int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
      if (day <= time && time < day + kDay && change < 0) sum -= change;
    }
    days.Add(BonDocument{{"shoppingDate", day}, {"FBAmt", sum}});
  }
  return days;
}

BonDocument WhetherTaken(Request& ask, int start) {
  return BonDocument{{"isReward", ask.player.GetInt("festivalTaken") == start ? 2 : 0}};
}

ROUTE(getDailyShopping, "gs", "villagecp/shopping/getDailyShopping", [](Request& ask) {
  int start = ask.world.Config()["ShoppingRewardSeed"]["StartTime"].AsInt();
  return BonDocument{{"dailyShopping", Spent(ask)}, {"ShoppingRewardSeed", WhetherTaken(ask, start)}};
})

ROUTE(shoppingReceive, "gs", "villagecp/shopping/receive", [](Request& ask) {
  const BonValue rule = ask.world.Config()["ShoppingRewardSeed"];
  int start = rule["StartTime"].AsInt(), sum = 0;
  if (Now() < rule["SettlementEndTime"].AsInt() || Now() >= rule["EndTime"].AsInt())
    throw Refusal(1, "现在不能领取");
  if (ask.player.GetInt("festivalTaken") == start) throw Refusal(1, "已经领取过了");
  for (const BonValue& day : Spent(ask)) sum += day["FBAmt"].AsInt() * rule["RewardRate"].AsInt() / 100;
  ask.player.Set("festivalTaken", start);
  Gain(ask.player, "FBMoney", sum);
  return BonDocument{{"FBMoney", ask.player["FBMoney"]}};
})

}  // namespace
}  // namespace server
