// What is bought for diamonds, and what is sold for gold.
#include "server/rewards.h"
#include "shop/window/prices.h"

namespace server {
namespace {

using game::Concat;

BonDocument Bag(const BonDocument& player, int id) {
  return BonDocument{{Concat(id), player["myGiftStuff"][Concat(id)]}};
}

// --- so many times a day ---

struct Daily {
  const char* count;  // bought today
  const char* limit;  // in the row of the VIP level
};

BonDocument Trade(Request& ask, const Daily& daily, int price, const char* what, int amount) {
  int bought = ask.player.GetInt(daily.count);
  BonDocument vip = ask.world.Row("VipPrivilege", "vipLevel", ask.player.GetInt("vipLevel"));
  if (bought >= vip.GetInt(daily.limit)) throw Refusal(1, "今天的次数已经用完了");
  Pay(ask, {.diamonds = price});
  Gain(ask.player, what, amount);
  ask.player.Set(daily.count, bought + 1);
  BonDocument user = Purse(ask.player);
  user.Set(daily.count, bought + 1);
  return BonDocument{{"user", user}};
}

int Amount(Request& ask, const char* rule) {
  const BonValue& trade = ask.world.Config()[rule];
  int level = ask.player.GetInt("level");
  return trade["A"].AsInt() + level * level * trade["B"].AsInt();
}

ROUTE(manaTrade, "gs", "villagecp/user/manaTrade", [](Request& ask) {
  int price = game::ShopPrices::Mana(ask.player.GetInt("usedManaTTimes"));
  return Trade(ask, {"usedManaTTimes", "ManaTTimes"}, price, "mana", game::ShopPrices::kMana);
})

ROUTE(goldTrade, "gs", "villagecp/user/goldTrade", [](Request& ask) {
  int price = game::ShopPrices::Gold(ask.player.GetInt("usedGoldTTimes"));
  return Trade(ask, {"usedGoldTTimes", "GoldTTimes"}, price, "money", Amount(ask, "goldTrade"));
})

ROUTE(goodsTrade, "gs", "villagecp/user/goodsTrade", [](Request& ask) {
  int price = game::ShopPrices::Gold(ask.player.GetInt("usedGoodsTTimes"));
  return Trade(ask, {"usedGoodsTTimes", "GoodsTTimes"}, price, "goodsNum", Amount(ask, "goodsTrade"));
})

// --- in packs ---

void PayPack(Request& ask, const BonValue& packs, int count, const char* price) {
  for (const BonValue& pack : packs.AsBonArray()) {
    if (pack["num"].AsInt() == count) return Pay(ask, {.diamonds = pack[price].AsInt()});
  }
  throw Refusal(1, "没有这种商品");
}

ROUTE(monBall, "gs", "villagecp/user/monBall", [](Request& ask) {
  int count = ask.p.GetInt("income");
  PayPack(ask, ask.world.Tables()["MonBall"], count, "FBPrice");
  Gain(ask.player, "monBallNum", count);
  return BonDocument{{"user", Purse(ask.player)}};
})

ROUTE(buyRefineStone, "gs", "villagecp/artifacts2/buyRefineStone", [](Request& ask) {
  constexpr int kStone = 900;
  int count = ask.p.GetInt("num");
  PayPack(ask, ask.world.Tables()["Artifacts"]["_900FBPrice"], count, "FBPrice");
  GainStuff(ask.player, kStone, count);
  return BonDocument{{"user", Purse(ask.player)}, {"myGiftStuff", Bag(ask.player, kStone)}};
})

ROUTE(buyHorn, "gs", "villagecp/chat/buyHorn", [](Request& ask) {
  int count = ask.p.GetInt("num");
  PayPack(ask, ask.world.Tables()["cschat"]["hornPrices"], count, "FBmoney");
  BonDocument chat = ask.player.EnsureBonDocument("mycschat");
  chat.Set("hornCount", chat.GetInt("hornCount") + count);
  return BonDocument{{"user", Purse(ask.player)}, {"mycschat", chat}};
})

// --- the bag ---

ROUTE(buyStuffKnapsack, "gs", "villagecp/user/buyStuffKnapsack", [](Request& ask) {
  const BonValue& rule = ask.world.Tables()["StuffKnapsack"];
  int slots = ask.player.GetInt("stuffNumMax"), first = rule["FBPrice"].AsInt();
  int price = first + rule["FBPriceSpan"].AsInt() * (slots - rule["freeNum"].AsInt());
  Pay(ask, {.diamonds = std::max(first, std::min(price, rule["FBPriceMax"].AsInt()))});
  ask.player.Set("stuffNumMax", slots + 1);
  BonDocument user = Purse(ask.player);
  user.Set("stuffNumMax", slots + 1);
  return BonDocument{{"user", user}};
})

// The client books the gold and the things itself.
ROUTE(stuffSell, "gs", "villagecp/stuff/sell", [](Request& ask) {
  int id = ask.p.GetInt("giftStuffId"), count = ask.p.GetInt("num");
  int price = ask.world.Row("GiftStuff", "giftStuffId", id).GetInt("price");
  if (count < 1 || price < 1) throw Refusal(1, "这个不能卖");
  GainStuff(ask.player, id, -count);
  Gain(ask.player, "money", price * count);
  return BonDocument();
})

}  // namespace
}  // namespace server
