/*
 * Returns part of the diamonds spent during a festival. PlanFestival writes the dates and the rate
 * into the config, and the routes read them from there. Spending isn't counted as it happens but
 * summed from the diamond log on demand, day by day. Per player, only the festival's beginning and
 * the last one opened are remembered.
 */
#include "server/purchases/red_packets.h"

#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/purchases/diamond_log.h"
#include "server/purse.h"

namespace server {

// The value of isReward once the packets are opened; 0 stands for not yet.
static constexpr int kTaken = 2;

namespace {

using namespace game;  // its requests

// When the festival began for this player, who may have flown west since.
constexpr const char* kFestivalSince = "festivalSince";
int FestivalSince(Call& call) {
  return EarlierMidnight(Private(call.me).GetInt(kFestivalSince),
                         call.world.Config()["ShoppingRewardSeed"]["StartTime"].AsInt());
}

// Stored so that later calls start from the beginning found so far, even if the config's start has
// moved.
EVERY_DAY([](Call& call) { Private(call.me).Set(kFestivalSince, FestivalSince(call)); })

// Diamonds spent on each day of the festival.
BonArray Spent(Call& call) {
  const BonValue rule = call.world.Config()["ShoppingRewardSeed"];
  BonArray days;
  // The first day reaches back to the player's own beginning. Each later one starts where the last
  // ended, so no entry is missed or counted twice.
  int since = FestivalSince(call);
  for (int day = rule["StartTime"].AsInt(); day < rule["SettlementEndTime"].AsInt(); day += kDay) {
    days.Add(BonDocument{{"shoppingDate", day}, {"FBAmt", DiamondsSpent(call.me, since, day + kDay)}});
    since = day + kDay;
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
  // Rounded down per day: at 10 percent, two days of 15 diamonds give 1 + 1, not 3.
  for (const BonValue& day : Spent(call)) sum += day["FBAmt"].AsInt() * rule["RewardRate"].AsInt() / 100;
  // Keeping the start instead of a flag makes the next festival open again without a reset.
  Private(call.me).Set("festivalTaken", rule["StartTime"]);
  Gain(call.me, "FBMoney", sum);
  call.reply.Set("FBMoney", call.me["FBMoney"]);
})

}  // namespace

void PlanFestival(const World& world, BonDocument config) {
  constexpr int kLong = 10, kSpending = 7;
  const game::Calendar& clock = world.Clock();
  // Rounds the day number down to a multiple of ten, so day 20003 gives 20000, and planning again
  // within the same ten days finds the same start.
  int today = clock.DayOf(world.StartOfToday()), start = int(clock.StartOfDay(today - today % kLong));
  BonDocument festival{{"RewardRate", 10},
                       {"StartTime", start},
                       {"SettlementEndTime", start + kSpending * kDay},
                       {"EndTime", start + kLong * kDay},
                       {"isReward", 0},
                       {"Desc",
                        "$0月$1日到$2月$3日，花掉的钻石有$4%会放进当天的红包。|"
                        "$5月$6日到$7月$8日，打开红包，领回钻石！"}};
  config.Set("ShoppingRewardSeed", festival);
  config.EnsureBonDocument("openingTime")
      .Set("shoppingReward", game::Concat(start, "|", festival["EndTime"].AsInt(), "|"));
}

BonDocument Festival(Call& call) {
  // A copy, so that one player's isReward doesn't end up in the config.
  BonDocument festival = CopyOf(call.world.Config()["ShoppingRewardSeed"].AsBonDocument());
  bool isTaken = IsSameMidnight(Private(call.me).GetInt("festivalTaken"), festival.GetInt("StartTime"));
  festival.Set("isReward", isTaken ? kTaken : 0);
  return festival;
}

}  // namespace server
