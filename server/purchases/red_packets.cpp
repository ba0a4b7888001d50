// What the player did with diamonds, and the red packets that give a part of it back.
#include "net/requests/village_n_to_y.h"
#include "server/activities.h"
#include "server/purse.h"

namespace server {

static constexpr int kTaken = 2;

namespace {

using namespace game;  // its requests

ROUTE([](Call& call, const UL_villagecp_shopping_getMyShoppingLog& asked) {
  BonArray entries;
  for (const BonValue& entry : Private(call.me)["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt();
    if (asked.beginTime <= time && time < asked.beginTime + kDay) entries.Add(entry);
  }
  call.reply.Set("myShoppingLog", entries);
})

// Diamonds spent on each day of the festival.
BonArray Spent(Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  BonArray days;
  for (int day = rule["StartTime"].AsInt(); day < rule["SettlementEndTime"].AsInt(); day += kDay) {
    int sum = 0;
    for (const BonValue& entry : Private(call.me)["diamondLog"].AsBonArray()) {
      int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
      if (day <= time && time < day + kDay && change < 0) sum -= change;
    }
    days.Add(BonDocument{{"shoppingDate", day}, {"FBAmt", sum}});
  }
  return days;
}

ROUTE([](Call& call, const UL_villagecp_shopping_getDailyShopping&) {
  call.reply = {{"dailyShopping", Spent(call)}, {"ShoppingRewardSeed", Festival(call)}};
})

ROUTE([](Call& call, const UL_villagecp_shopping_receive&) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  int sum = 0;
  Need(rule["SettlementEndTime"].AsInt() <= Now() && Now() < rule["EndTime"].AsInt(), "现在不能领取");
  Need(Festival(call).GetInt("isReward") != kTaken, "已经领取过了");
  for (const BonValue& day : Spent(call)) sum += day["FBAmt"].AsInt() * rule["RewardRate"].AsInt() / 100;
  Private(call.me).Set("festivalTaken", rule["StartTime"]);
  Gain(call.me, "FBMoney", sum);
  call.reply.Set("FBMoney", call.me["FBMoney"]);
})

}  // namespace

BonDocument Festival(Call& call) {
  BonDocument festival = CopyOf(call.world.Config()["ShoppingRewardSeed"].AsBonDocument());
  bool isTaken = Private(call.me).GetInt("festivalTaken") == festival.GetInt("StartTime");
  festival.Set("isReward", isTaken ? kTaken : 0);
  return festival;
}

}  // namespace server
