// What is bought for diamonds, and what is sold for gold.
#include <algorithm>

#include "data/rules/prices.h"
#include "data/seeds/stuff_type.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- limited per day ---

struct Daily {
  const char* count;  // bought today
  const char* limit;  // in the row of the VIP level
};

// The limit is checked against the count before this purchase: with a limit of 3, counts 0 to 2
// pass and 3 is refused. Callers work out the price from the same count, so it must not rise
// before they do.
void Trade(Call& call, const Daily& daily, int price, const char* what, int amount) {
  int bought = call.me.GetInt(daily.count);
  Need(bought < VipRow(call).GetInt(daily.limit), "今天的次数已经用完了");
  Pay(call, {.diamonds = price});
  Gain(call.me, what, amount);
  call.me.Set(daily.count, bought + 1);
}

int Amount(Call& call, const char* rule) {
  const BonValue& trade = call.world.Config()[rule];
  int level = call.me.GetInt("level");
  // Grows with the square of the level: with A = 1000 and B = 10, level 20 gets 1000 + 400 * 10 =
  // 5000.
  return trade["A"].AsInt() + level * level * trade["B"].AsInt();
}

ROUTE([](Call& call, const UL_villagecp_user_manaTrade&) {
  int price = ShopPrices::Mana(call.me.GetInt("usedManaTTimes"));
  Trade(call, {"usedManaTTimes", "ManaTTimes"}, price, "mana", ShopPrices::kMana);
})

ROUTE([](Call& call, const UL_villagecp_user_goldTrade&) {
  int price = ShopPrices::Gold(call.me.GetInt("usedGoldTTimes"));
  Trade(call, {"usedGoldTTimes", "GoldTTimes"}, price, "money", Amount(call, "goldTrade"));
})

ROUTE([](Call& call, const UL_villagecp_user_goodsTrade&) {
  // Food shares the price scale of gold but has a counter of its own, so buying one doesn't make
  // the other dearer.
  int price = ShopPrices::Gold(call.me.GetInt("usedGoodsTTimes"));
  Trade(call, {"usedGoodsTTimes", "GoodsTTimes"}, price, "goodsNum", Amount(call, "goodsTrade"));
})

// --- in packs ---

void PayPack(Call& call, const char* packs, int count, const char* price) {
  // The count comes from the client and must equal the size of a listed pack. The routes below
  // rely on this check, as they hand out that same count afterwards.
  BonDocument pack = call.world.Row(packs, "num", count);
  Need(!pack.IsNone(), "没有这种商品");
  Pay(call, {.diamonds = pack.GetInt(price)});
}

ROUTE([](Call& call, const UL_villagecp_user_monBall& asked) {
  PayPack(call, "MonBall", asked.income, "FBPrice");
  Gain(call.me, "monBallNum", asked.income);
})

ROUTE([](Call& call, const UL_villagecp_artifacts2_buyRefineStone& asked) {
  PayPack(call, "Artifacts._900FBPrice", asked.num, "FBPrice");
  GainStuff(call.me, Stuff_精炼石, asked.num);
})

ROUTE([](Call& call, const UL_villagecp_chat_buyHorn& asked) {
  PayPack(call, "cschat.hornPrices", asked.num, "FBmoney");
  Gain(call.me.EnsureBonDocument("mycschat"), "hornCount", asked.num);
})

// --- the bag ---

ROUTE([](Call& call, const UL_villagecp_user_buyStuffKnapsack&) {
  const BonValue& rule = call.world.Tables()["StuffKnapsack"];
  int slots = call.me.GetInt("stuffNumMax"), first = rule["FBPrice"].AsInt();
  // The price rises by a fixed span for each slot beyond the free ones: first 10, span 5 and 3
  // extra slots make 25. It is capped at FBPriceMax, and the outer max keeps it from falling below
  // the first price when there are fewer slots than free ones.
  int price = first + rule["FBPriceSpan"].AsInt() * (slots - rule["freeNum"].AsInt());
  Pay(call, {.diamonds = std::max(first, std::min(price, rule["FBPriceMax"].AsInt()))});
  call.me.Set("stuffNumMax", slots + 1);
})

ROUTE([](Call& call, const UL_villagecp_stuff_sell& asked) {
  int price = call.world.Row("GiftStuff", "giftStuffId", asked.giftStuffId).GetInt("price");
  // A negative number would turn the sale round, adding things and taking gold.
  Need(asked.num > 0 && price > 0, "这个不能卖");
  call.clientBooks = {"money", "myGiftStuff"};
  GainStuff(call.me, asked.giftStuffId, -asked.num);
  Gain(call.me, "money", price * asked.num);
})

}  // namespace
}  // namespace server
