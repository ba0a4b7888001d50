// What is bought for diamonds, and what is sold for gold.
#include "server/rewards.h"
#include "shop/window/prices.h"

namespace server {
namespace {

using game::Concat;

// Sells for diamonds in three ways: daily trades with a counter and a limit set by the VIP level,
// packs of fixed sizes, and bag slots whose price climbs. Trade and PayPack do the shared work,
// while the routes supply the field names, tables and prices. stuffSell goes the other way and
// turns things into gold. The answers carry the purse and what else changed, except for stuffSell,
// which answers with an empty document.
BonDocument Bag(const BonDocument& player, int id) {
  return BonDocument{{Concat(id), player["myGiftStuff"][Concat(id)]}};
}

// --- so many times a day ---

struct Daily {
  const char* count;  // bought today
  const char* limit;  // in the row of the VIP level
};

// The caller works out the price from the same counter before calling, so the counter may go up
// only after the payment.
BonDocument Trade(Call& call, const Daily& daily, int price, const char* what, int amount) {
  int bought = call.me.GetInt(daily.count);
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  if (bought >= vip.GetInt(daily.limit)) throw Refusal(1, "今天的次数已经用完了");
  Pay(call, {.diamonds = price});
  Gain(call.me, what, amount);
  call.me.Set(daily.count, bought + 1);
  BonDocument user = Purse(call.me);
  // The counter is added by hand so that the client can show the next price and what is left for
  // today.
  user.Set(daily.count, bought + 1);
  return BonDocument{{"user", user}};
}

int Amount(Call& call, const char* rule) {
  const BonValue& trade = call.world.Config()[rule];
  int level = call.me.GetInt("level");
  // Grows with the square of the level: with A 1000 and B 5, level 20 gets 1000 + 400 * 5 = 3000.
  return trade["A"].AsInt() + level * level * trade["B"].AsInt();
}

ROUTE_BY_NAME(manaTrade, "gs", "villagecp/user/manaTrade", [](Call& call) {
  int price = game::ShopPrices::Mana(call.me.GetInt("usedManaTTimes"));
  return Trade(call, {"usedManaTTimes", "ManaTTimes"}, price, "mana", game::ShopPrices::kMana);
})

ROUTE_BY_NAME(goldTrade, "gs", "villagecp/user/goldTrade", [](Call& call) {
  int price = game::ShopPrices::Gold(call.me.GetInt("usedGoldTTimes"));
  return Trade(call, {"usedGoldTTimes", "GoldTTimes"}, price, "money", Amount(call, "goldTrade"));
})

ROUTE_BY_NAME(goodsTrade, "gs", "villagecp/user/goodsTrade", [](Call& call) {
  // Goods follow the price steps of gold, but count their own trades.
  int price = game::ShopPrices::Gold(call.me.GetInt("usedGoodsTTimes"));
  return Trade(call, {"usedGoodsTTimes", "GoodsTTimes"}, price, "goodsNum", Amount(call, "goodsTrade"));
})

// --- in packs ---

void PayPack(Call& call, const BonValue& packs, int count, const char* price) {
  for (const BonValue& pack : packs.AsBonArray()) {
    // The count must match a pack exactly, which also turns away zero and negative counts that no
    // pack lists. The price is for the whole pack, and its column differs between the tables.
    if (pack["num"].AsInt() == count) return Pay(call, {.diamonds = pack[price].AsInt()});
  }
  throw Refusal(1, "没有这种商品");
}

ROUTE_BY_NAME(monBall, "gs", "villagecp/user/monBall", [](Call& call) {
  int count = call.p.GetInt("income");
  // PayPack throws for an unknown size, so it has to come before the gain.
  PayPack(call, call.world.Tables()["MonBall"], count, "FBPrice");
  Gain(call.me, "monBallNum", count);
  return BonDocument{{"user", Purse(call.me)}};
})

ROUTE_BY_NAME(buyRefineStone, "gs", "villagecp/artifacts2/buyRefineStone", [](Call& call) {
  constexpr int kStone = 900;
  int count = call.p.GetInt("num");
  PayPack(call, call.world.Tables()["Artifacts"]["_900FBPrice"], count, "FBPrice");
  GainStuff(call.me, kStone, count);
  return BonDocument{{"user", Purse(call.me)}, {"myGiftStuff", Bag(call.me, kStone)}};
})

ROUTE_BY_NAME(buyHorn, "gs", "villagecp/chat/buyHorn", [](Call& call) {
  int count = call.p.GetInt("num");
  PayPack(call, call.world.Tables()["cschat"]["hornPrices"], count, "FBmoney");
  BonDocument chat = call.me.EnsureBonDocument("mycschat");
  chat.Set("hornCount", chat.GetInt("hornCount") + count);
  return BonDocument{{"user", Purse(call.me)}, {"mycschat", chat}};
})

// --- the bag ---

ROUTE_BY_NAME(buyStuffKnapsack, "gs", "villagecp/user/buyStuffKnapsack", [](Call& call) {
  const BonValue& rule = call.world.Tables()["StuffKnapsack"];
  int slots = call.me.GetInt("stuffNumMax"), first = rule["FBPrice"].AsInt();
  int price = first + rule["FBPriceSpan"].AsInt() * (slots - rule["freeNum"].AsInt());
  // With a first price of 10, a span of 5, 20 free slots and a maximum of 100, the 23rd slot held
  // makes the next cost 25, and 40 slots reach the cap at 100. The outer max keeps the first price
  // as the floor even with fewer slots than the free ones.
  Pay(call, {.diamonds = std::max(first, std::min(price, rule["FBPriceMax"].AsInt()))});
  call.me.Set("stuffNumMax", slots + 1);
  BonDocument user = Purse(call.me);
  user.Set("stuffNumMax", slots + 1);
  return BonDocument{{"user", user}};
})

// The client books the gold and the things itself.
ROUTE_BY_NAME(stuffSell, "gs", "villagecp/stuff/sell", [](Call& call) {
  int id = call.p.GetInt("giftStuffId"), count = call.p.GetInt("num");
  int price = call.world.Row("GiftStuff", "giftStuffId", id).GetInt("price");
  // A negative count would add things and take gold. A price below 1 marks what can't be sold.
  if (count < 1 || price < 1) throw Refusal(1, "这个不能卖");
  GainStuff(call.me, id, -count);
  Gain(call.me, "money", price * count);
  return BonDocument();
})

}  // namespace
}  // namespace server
