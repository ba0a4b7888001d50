// Purchases with money. The server makes an order, the channel takes the payment elsewhere, and the client
// brings the order's receipt back: each is booked once.
#include "server/purchases/payment.h"

#include <chrono>

#include "core/text/split.h"
#include "data/rules/month_card.h"
#include "net/requests/user_centre.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument ProductRow(const World& world, const char* field, const String& value) {
  for (const BonValue& row : world.Shop()["products"].AsBonArray()) {
    if (row[field].AsString() == value) return row.AsBonDocument();
  }
  throw Refusal(1, "没有这种商品");
}

ROUTE([](Call& call, const UL_villagecp_pay_paylist&) {
  call.reply.Set("paylist", call.world.Shop()["products"]);
})

// --- orders ---

String MakeOrder(Call& call, const BonDocument& product) {
  String order = Concat(call.uId(), "-", World::NextId(call.me, "order"));
  Private(call.me).EnsureBonDocument("orders").Set(order, product["id"]);
  return order;
}

ROUTE([](Call& call, const UL_user_pay_getAlipaySign& asked) {
  Need(!call.me.IsNone(), "请重新登录");
  auto buyer = Split(asked.body.view(), ',');  // server, player, level, product
  Need(buyer.size() == 4, "没有这种商品");
  String order = MakeOrder(call, ProductRow(call.world, "id_bp", buyer[3]));
  call.reply.Set("orderInfo", Concat("out_trade_no=\"", order, "\"&extension=\"order:", order, "\""));
})

ROUTE([](Call& call, const UL_villagecp_pay_getOrderInfo& asked) {
  BonDocument product = ProductRow(call.world, "id_bp", asked.productID);
  String order = MakeOrder(call, product);
  call.reply.Set(
      "orderInfo",
      BonDocument{{"productId", product["id"]},
                  {"productName", call.world.Row("Identify", "id", product.GetInt("skinId"))["name"]},
                  {"productDesc", product["desc"]},
                  {"price", product["price"]},
                  {"buyNum", 1},
                  {"roleId", Concat(call.uId())},
                  {"roleLevel", call.me["level"]},
                  {"orderID", order},
                  {"extension", Concat("order:", order)}});
})

// --- the first purchase of a month brings more, in each range of prices ---

int MonthOf(const World& world, int time) {
  using namespace std::chrono;
  year_month_day date{sys_days{days{world.Clock().DayOf(time)}}};
  return int(date.year()) * 12 + int(unsigned(date.month()));
}

// A player who flies west may come back into the old month: the new one must not begin twice.
void CountAnewInANewMonth(const World& world, BonDocument first, int today) {
  int last = first.GetInt("rTime") + kDay / 2;  // a midnight, in summer time perhaps
  if (first.IsNone() || MonthOf(world, last) >= MonthOf(world, today)) return;
  for (const char* range : {"L1", "L2", "L3", "L4", "L5"}) first.Set(range, 0);
  first.Set("rTime", today);
}

EVERY_DAY([](Call& call) {
  CountAnewInANewMonth(call.world, call.me["myPayMFirst"].AsBonDocument(), call.world.StartOfToday());
})

// After midnight the player's own day is still yesterday, until he is back on his island.
int FirstBonus(Call& call, const BonDocument& product) {
  BonDocument first = call.me.EnsureBonDocument("myPayMFirst");
  int today = std::max(call.world.StartOfToday(), int(call.world.Clock().StartOf(Now())));
  CountAnewInANewMonth(call.world, first, today);
  String range = product.GetString("pLv", "");
  int bought = first.GetInt(range);
  first.Set("uId", call.uId());
  first.Set("rTime", std::max(today, first.GetInt("rTime")));
  first.Set(range, bought + 1);
  return bought == 0 ? product.GetInt("mFirstExFB") : 0;
}

// After a login the client asks without a receipt whether anything is left to book.
ROUTE([](Call& call, const UL_villagecp_pay_finishpay& asked) {
  if (asked.receipt.IsEmpty()) return;
  BonDocument product = TakeOrder(call, asked.receipt, false);
  if (!product.IsNone()) Book(call, product, FirstBonus(call, product));
  call.reply.Set("myPayMFirst", call.me["myPayMFirst"]);
})

}  // namespace

// --- receipts ---

// One shop passes on only the order's extension, the other the whole answer of its app, which contains it.
static bool IsAbout(const String& payload, const String& order) {
  std::string extension = Concat("order:", order);
  return payload.view() == extension ||
         payload.view().find(Concat("extension=\"", extension, "\"")) != std::string_view::npos;
}

BonDocument TakeOrder(Call& call, const String& text, bool isMonthCard) {
  constexpr int kNotOurs = 5;
  auto need = [](bool holds, const char* orElse) {
    if (!holds) throw Refusal(kNotOurs, orElse);
  };
  BonDocument receipt, orders = Private(call.me).EnsureBonDocument("orders");
  try {
    receipt = BonDocument::FromJsonString(text);
  } catch (const std::exception&) {
    need(false, "收据无法识别");
  }
  String order = receipt.GetString("TransactionID", "");
  need(orders.Contains(order) && IsAbout(receipt.GetString("Payload", ""), order), "没有这笔订单");
  String id = orders.GetString(order);
  if (id.IsEmpty()) {
    const BonDocument& me = call.me;
    call.reply.Set(
        "user",
        BonDocument{{"FBMoney", me["FBMoney"]}, {"vipExp", me["vipExp"]}, {"vipLevel", me["vipLevel"]}});
    return nullptr;
  }
  BonDocument product = ProductRow(call.world, "id", id);
  need((product.GetInt("skinId") == MonthCardRules::kSkin) == isMonthCard, "收据不是这种商品的");
  orders.Set(order, "");
  return product;
}

void Book(Call& call, const BonDocument& product, int bonus) {
  int points = product.GetInt("FBMoney"), level = call.me.GetInt("vipLevel"),
      held = call.me.GetInt("vipExp") + points;
  Gain(call.me, "FBMoney", points + bonus);
  BonArray rows = call.world.Tables()["VipPrivilege"].AsBonArray();
  while (level + 1 < rows.Count() && held >= rows.At(level)["vipExp"].AsInt()) ++level;
  call.me.Set("vipExp", held);
  call.me.Set("vipLevel", level);
}

}  // namespace server
