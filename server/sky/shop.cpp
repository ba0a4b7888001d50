// Goods of the sky world for orange diamonds, a new list every day.
#include "core/text/split.h"
#include "data/seeds/stuff_type.h"
#include "net/requests/village_a_to_f.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

constexpr const char* kShop = "myDragonShop";

BonValue Rules(const Call& call) {
  return call.world.Tables()["dragonOther"];
}

// What a thing sells for from the bag. Name cards can't be sold there, but have a price here all the same.
int Worth(const BonValue& thing) {
  constexpr int kNameCard = 500;
  return thing["giftStuffId"].AsInt() == Stuff_改名卡 ? kNameCard : thing["price"].AsInt();
}

// "801:5,60|900:3,15": things, how many, and the price. Each thing is listed once.
String Goods(const Call& call) {
  constexpr int kSweets = 905;  // can only be sold, for less than anybody would pay here
  BonArray things = call.world.Tables()["GiftStuff"].AsBonArray();
  std::vector<int> order;
  for (int i = 0; i < things.Count(); ++i) {
    if (things.At(i)["giftStuffId"].AsInt() != kSweets) order.push_back(i);
  }
  Random::Shuffle(order);
  order.resize(std::min(order.size(), size_t(Rules(call)["ShopCeil"].AsInt())));
  std::string items;
  for (int place : order) {
    const BonValue& thing = things.At(place);
    int count = Between(1, 5), price = std::max(1, Worth(thing) * count / 20);
    items += Concat(items.empty() ? "" : "|", thing["giftStuffId"].AsInt(), ":", count, ",", price);
  }
  return items;
}

void Stock(Call& call, BonDocument shop) {
  shop.Set("items", Goods(call));
  shop.Set("itemsHad", "");
}

EVERY_DAY([](Call& call) {
  BonDocument shop{{"uId", call.uId()}, {"refreshTimes", 0}};
  shop.Set("resetDateline", call.world.StartOfToday() + kDay);
  Stock(call, shop);
  call.me.Set(kShop, shop);
})

// The client reads the record from these replies only, so it is always there.
void TellShop(Call& call) {
  call.reply.Set(kShop, call.me[kShop]);
}

ROUTE([](Call& call, const UL_villagecp_dragon_getShopInfo&) { TellShop(call); })

ROUTE([](Call& call, const UL_villagecp_dragon_refreshShop&) {
  BonDocument shop = call.me[kShop].AsBonDocument();
  int times = shop.GetInt("refreshTimes");
  Pay(call,
      {.diamonds = Rules(call)["ShopRefreshFB"].AsInt() + Rules(call)["ShopRefreshAddFB"].AsInt() * times});
  shop.Set("refreshTimes", times + 1);
  Stock(call, shop);
  TellShop(call);
})

// The client adds the things to the bag itself.
ROUTE([](Call& call, const UL_villagecp_dragon_buyShop& asked) {
  BonDocument shop = call.me[kShop].AsBonDocument();
  String had = shop.GetString("itemsHad");
  for (std::string_view entry : Split(shop.GetString("items").view(), '|')) {
    auto parts = Split(entry, ',');
    if (parts[0] != asked.item.view()) continue;
    Need(!HasPiece(had.view(), '|', entry), "已经兑换过了");
    int price = ParseInt(parts[1]).value_or(0);
    Need(call.me.GetInt("Orange") >= price, "橙钻不足");
    Gain(call.me, "Orange", -price);
    auto thing = SplitInts(parts[0], ':');
    GainStuff(call.me, thing[0], thing[1]);
    shop.Set("itemsHad", had.IsEmpty() ? String(entry) : String(Concat(had, "|", entry)));
    call.reply.Set("giftStuff", BonDocument{{Concat(thing[0]), thing[1]}});
    call.clientBooks = {"myGiftStuff"};
    return TellShop(call);
  }
  throw Refusal(1, "没有这件宝物");
})

}  // namespace
}  // namespace server
