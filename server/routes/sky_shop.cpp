// Goods of the sky world for orange diamonds, another list every day.
#include <algorithm>

#include "core/text/split.h"
#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

// Draws a list of goods per player and keeps it as text in "skyShop", in entries such as
// "12:3,45": thing 12, three of it, for 45. What was bought is kept as the same entries in
// "itemsHad". SkyShopOf replaces a list that has run out, so the handlers get the shop through it.
// A paid refresh draws a new list early.
String Goods(Call& call) {
  std::string items;
  BonArray things = call.world.Tables()["GiftStuff"].AsBonArray();
  for (int i = 0; i < call.world.Tables()["dragonOther"]["ShopCeil"].AsInt(); ++i) {
    BonDocument thing = things.At(Random::Below(things.Count())).AsBonDocument();
    // A twentieth of the table's price for the whole lot, but never free: three things at 300 cost
    // 900 / 20 = 45.
    int count = Between(1, 5), price = std::max(1, thing.GetInt("price") * count / 20);
    items += game::Concat(items.empty() ? "" : "|", thing.GetInt("giftStuffId"), ":", count, ",", price);
  }
  return items;
}

BonDocument SkyShopOf(Call& call) {
  BonDocument shop = call.me.EnsureBonDocument("skyShop");
  if (shop.GetInt("resetDateline") <= Now()) {
    shop.Set("uId", call.uId());
    shop.Set("items", Goods(call));
    shop.Set("itemsHad", "");
    shop.Set("refreshTimes", 0);
    // The day runs from this moment, not from midnight. refreshShop leaves the date alone, so a
    // paid list lasts only until the old one would have ended.
    shop.Set("resetDateline", Now() + kDay);
  }
  return shop;
}

ROUTE_BY_NAME(getShopInfo, "gs", "villagecp/dragon/getShopInfo", [](Call& call) {
  return BonDocument{{"myDragonShop", SkyShopOf(call)}};
})

ROUTE_BY_NAME(refreshShop, "gs", "villagecp/dragon/refreshShop", [](Call& call) {
  BonDocument shop = SkyShopOf(call);
  const BonValue rule = call.world.Tables()["dragonOther"];
  int times = shop.GetInt("refreshTimes");
  // Each refresh makes the next dearer until the daily reset: 20 at first and 10 more each time
  // make 40 for the third.
  Pay(call, {.diamonds = rule["ShopRefreshFB"].AsInt() + rule["ShopRefreshAddFB"].AsInt() * times});
  shop.Set("refreshTimes", times + 1);
  shop.Set("items", Goods(call));
  shop.Set("itemsHad", "");
  return BonDocument{{"myDragonShop", shop}, {"user", Purse(call.me)}};
})

// The client adds the things to the bag itself.
ROUTE_BY_NAME(buyShop, "gs", "villagecp/dragon/buyShop", [](Call& call) {
  BonDocument shop = SkyShopOf(call);
  String wanted = call.p.GetString("item", "");
  for (std::string_view entry : game::Split(shop.GetString("items").view(), '|')) {
    auto parts = game::Split(entry, ',');
    // The client names the part before the comma, such as "12:3". The price and amount used are
    // those of the stored entry.
    if (parts[0] != wanted.view()) continue;
    if (game::HasPiece(shop.GetString("itemsHad").view(), '|', entry)) throw Refusal(1, "已经兑换过了");
    int price = game::ParseInt(parts[1]).value_or(0);
    if (call.me.GetInt("Orange") < price) throw Refusal(1, "橙钻不足");
    auto thing = game::SplitInts(parts[0], ':');
    Gain(call.me, "Orange", -price);
    GainStuff(call.me, thing[0], thing[1]);
    // Every entry gets a bar in front, the first one too, so the text starts with "|".
    shop.Set("itemsHad", game::Concat(shop.GetString("itemsHad"), "|", entry));
    return BonDocument{{"user", Purse(call.me)},
                       {"giftStuff", BonDocument{{game::Concat(thing[0]), thing[1]}}},
                       {"myDragonShop", shop}};
  }
  throw Refusal(1, "没有这件宝物");
})

}  // namespace
}  // namespace server
