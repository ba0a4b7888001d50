// Purchases with money. The server makes an order, the channel takes the payment elsewhere, and the client
// brings the order's receipt back: each is booked once.
#include "core/text/split.h"
#include "net/requests/user_centre.h"
#include "server/rewards.h"

namespace server {
namespace {

// kMonthCard is the skinId that marks a month card among the products, not its length in days.
// kGift is the FBMoney that the card brings on each day it is collected.
constexpr int kMonthCard = 30, kGift = 50;

// Products are looked up by two different keys: "id_bp" is what the client sends when it orders,
// "id" is what an order keeps. The first match counts.
BonDocument ProductRow(const World& world, const char* field, const String& value) {
  for (const BonValue& row : world.Shop()["products"].AsBonArray()) {
    if (row[field].AsString() == value) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这种商品");
}

ROUTE_BY_NAME(paylist, "gs", "villagecp/pay/paylist", [](Call& call) {
  return BonDocument{{"paylist", call.world.Shop()["products"]}};
})

String MakeOrder(Call& call, const BonDocument& product) {
  // The player's number in front keeps orders of different players apart, for example "502-17".
  String order = game::Concat(call.uId(), "-", World::NextId(call.me, "order"));
  // The order maps to its product's id. TakeOrder later empties this value but keeps the key,
  // which is how a booked order differs from an unknown one.
  Private(call.me).EnsureBonDocument("orders").Set(order, product["id"]);
  return order;
}

ROUTE([](Call& call, const game::UL_user_pay_getAlipaySign& asked) {
  Need(!call.me.IsNone(), "请重新登录");
  auto buyer = game::Split(asked.body.view(), ',');  // server, player, level, product
  // Exactly four pieces are required, so buyer[3] exists below.
  Need(buyer.size() == 4, "没有这种商品");
  String order = MakeOrder(call, ProductRow(call.world, "id_bp", buyer[3]));
  // TakeOrder demands "order:" and the order's number as the receipt's payload. This text, the one
  // in getOrderInfo and that check must change together.
  call.reply.Set("orderInfo", game::Concat("out_trade_no=\"", order, "\"&extension=\"order:", order, "\""));
})

ROUTE_BY_NAME(getOrderInfo, "gs", "villagecp/pay/getOrderInfo", [](Call& call) {
  BonDocument product = ProductRow(call.world, "id_bp", call.p.GetString("productID"));
  String order = MakeOrder(call, product);
  return BonDocument{
      {"orderInfo",
       BonDocument{{"productId", product["id"]},
                   {"productName", call.world.Row("Identify", "id", product.GetInt("skinId"))["name"]},
                   {"productDesc", product["desc"]},
                   {"price", product["price"]},
                   {"buyNum", 1},
                   {"roleId", game::Concat(call.uId())},
                   {"roleLevel", call.me["level"]},
                   {"orderID", order},
                   {"extension", game::Concat("order:", order)}}}};
})

// The product that the receipt's order was for. None when it was booked before: whoever didn't hear of it
// asks again, and is told how things stand.
BonDocument TakeOrder(Call& call, bool isMonthCard) {
  BonDocument receipt, orders = Private(call.me).EnsureBonDocument("orders");
  try {
    // A receipt that isn't JSON becomes a refusal with code 5, like the other receipts that can't
    // be booked.
    receipt = BonDocument::FromJsonString(call.p.GetString("receipt", ""));
  } catch (const std::exception&) {
    throw Refusal(5, "收据无法识别");
  }
  String order = receipt.GetString("TransactionID", "");
  // Only the caller's own orders are searched, so a receipt for another player's order is refused
  // here.
  if (!orders.Contains(order) || receipt.GetString("Payload", "") != String(game::Concat("order:", order)))
    throw Refusal(5, "没有这笔订单");
  String id = orders.GetString(order);
  // An empty id means that the order was booked. None instead of a refusal lets both callers
  // answer with the present state.
  if (id.IsEmpty()) return nullptr;
  BonDocument product = ProductRow(call.world, "id", id);
  // Checked before the order is emptied: a receipt brought to the wrong route isn't used up and
  // can still be booked by the right one.
  if ((product.GetInt("skinId") == kMonthCard) != isMonthCard) throw Refusal(5, "收据不是这种商品的");
  // From here on the order is spent, so the caller has to grant the product.
  orders.Set(order, "");
  return product;
}

void GainVip(Call& call, int points) {
  // The points are a running total that levels don't use up. Row n holds the total needed to leave
  // level n, so the rows must be in order of level from 0. With 100 and 300 in the first two of
  // three rows, 350 points lead from level 0 to 2 at once; the last row is the highest level.
  int level = call.me.GetInt("vipLevel"), held = call.me.GetInt("vipExp") + points;
  BonArray rows = call.world.Tables()["VipPrivilege"].AsBonArray();
  while (level + 1 < rows.Count() && held >= rows.At(level)["vipExp"].AsInt()) ++level;
  call.me.Set("vipExp", held);
  call.me.Set("vipLevel", level);
}

// After a login the client asks without a receipt whether anything is left to book.
ROUTE_BY_NAME(finishpay, "gs", "villagecp/pay/finishpay", [](Call& call) {
  if (call.p.GetString("receipt", "").IsEmpty()) return BonDocument();
  BonDocument product = TakeOrder(call, false), first = call.me.EnsureBonDocument("myPayMFirst");
  // Booked before: purse and counts are sent as they are, and nothing is gained.
  if (!product) return BonDocument{{"user", Purse(call.me)}, {"myPayMFirst", first}};
  String range = product.GetString("pLv", "");
  int diamonds = product.GetInt("FBMoney");
  // The extra is given once for each "pLv", so the count must be read before it is raised below. A
  // product with 60 and an extra of 60 brings 120 the first time and 60 later.
  if (first.GetInt(range) == 0) diamonds += product.GetInt("mFirstExFB");
  first.Set("uId", call.uId());
  first.Set(range, first.GetInt(range) + 1);
  Gain(call.me, "FBMoney", diamonds);
  // VIP points follow the plain amount, without the extra for the first purchase.
  GainVip(call, product.GetInt("FBMoney"));
  return BonDocument{{"user", Purse(call.me)}, {"myPayMFirst", first}};
})

// --- the month card ---

BonDocument CardOf(Call& call) {
  BonDocument card = call.me.EnsureBonDocument("mymcard");
  card.Set("uId", call.uId());
  return card;
}

ROUTE_BY_NAME(buyMonth, "gs", "villagecp/mcard/buyMonth", [](Call& call) {
  BonDocument card = CardOf(call);
  if (call.p.GetString("receipt", "").IsEmpty()) return BonDocument{{"mymcard", card}};
  BonDocument product = TakeOrder(call, true);
  if (!product) return BonDocument{{"user", Purse(call.me)}, {"mymcard", card}};
  std::string days = card.GetString("days", "").str();
  // The card has run out or was never bought, so it starts afresh from today's midnight with no
  // days marked. A card that still runs skips this and is only made longer.
  if (card.GetInt("endTime") <= Now()) {
    days.clear();
    int today = call.world.StartOfToday();
    card.Set("startTime", today);
    // With the 30 days added below, the end falls on the last second of the thirtieth day,
    // counting today.
    card.Set("endTime", today - 1);  // the last second of a day
  }
  card.Set("endTime", card.GetInt("endTime") + 30 * kDay);
  // One character for each day since startTime, '0' until its gift is taken. It must grow along
  // with endTime: a second purchase during the first month gives 60 characters, and the days
  // already marked keep their places.
  card.Set("days", days + std::string(30, '0'));
  Gain(call.me, "FBMoney", product.GetInt("FBMoney"));
  GainVip(call, product.GetInt("FBMoney"));
  return BonDocument{{"user", Purse(call.me)}, {"mymcard", card}};
})

ROUTE_BY_NAME(mcardInfo, "gs", "villagecp/mcard/getInfo", [](Call& call) {
  return BonDocument{{"paylist", call.world.Shop()["products"]}, {"mymcard", CardOf(call)}};
})

ROUTE_BY_NAME(mcardReward, "gs", "villagecp/mcard/getReward", [](Call& call) {
  BonDocument card = CardOf(call);
  std::string days = card.GetString("days", "").str();
  // startTime is a midnight, so whole days since then give the index: 25 hours after it the index
  // is 1, the second day.
  size_t today = size_t((Now() - card.GetInt("startTime")) / kDay);
  if (Now() >= card.GetInt("endTime") || today >= days.size()) throw Refusal(1, "还没有兽神勋章");
  if (days[today] == '1') throw Refusal(1, "今天已经领取过了");
  // Only today's character can be set, so the gift of a day that was missed is lost.
  days[today] = '1';
  card.Set("days", days);
  Gain(call.me, "FBMoney", kGift);
  return BonDocument{{"user", Purse(call.me)}, {"mymcard", card}};
})

// --- VIP levels ---

// The client books the counts itself.
ROUTE_BY_NAME(vipReward, "gs", "villagecp/vipreward/receive", [](Call& call) {
  int level = call.p.GetInt("vipLevel");
  if (level < 1 || call.me.GetInt("vipLevel") < level) throw Refusal(1, "VIP等级不够");
  // This private record decides what was taken; MyVipReward is only a text made from it.
  BonDocument taken = Private(call.me).EnsureBonDocument("vipRewards");
  if (taken.Contains(game::Concat(level))) throw Refusal(1, "已经领取过了");
  taken.Set(game::Concat(level), 1);
  std::string flags;
  for (const BonValue& row : call.world.Tables()["VipPrivilege"].AsBonArray()) {
    int other = row["vipLevel"].AsInt();
    // One flag for each level above 0, in the table's order: "1,0,1" means that levels 1 and 3 are
    // taken. Level 1 gets no comma in front and therefore has to be the first of them.
    if (other > 0) flags += game::Concat(other > 1 ? "," : "", taken.Contains(game::Concat(other)) ? 1 : 0);
  }
  call.me.Set("MyVipReward", flags);
  BonDocument granted =
      Grant(call, call.world.Row("VipPrivilege", "vipLevel", level).GetString("vipReward", ""));
  return BonDocument{{"newPets", granted["mypets"]}};
})

}  // namespace
}  // namespace server
