// The month card: diamonds on each of its days.
#include "data/rules/month_card.h"
#include "net/requests/village_g_to_m.h"
#include "platform/device.h"
#include "server/day.h"
#include "server/purchases/payment.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument CardOf(Call& call) {
  int zone = platform::UtcOffset(Now());
  if (zone != call.world.Clock().zone) {  // summer time has ended meanwhile
    FollowZone(call, zone);
    TellTimes(call);
  }
  BonDocument card = call.me.EnsureBonDocument("mymcard");
  card.Set("uId", call.uId());
  call.reply.Set("mymcard", card);
  return card;
}

// Without a receipt the client only asks how things stand.
ROUTE([](Call& call, const UL_villagecp_mcard_buyMonth& asked) {
  BonDocument card = CardOf(call), product;
  if (asked.receipt.IsEmpty()) return;
  product = TakeOrder(call, asked.receipt, true);
  if (product.IsNone()) return;
  std::string days = card.GetString("days", "").str();
  if (card.GetInt("endTime") <= Now()) {
    days.clear();
    int today = int(call.world.Clock().StartOf(Now()));  // the player's own day may still be yesterday
    card.Set("startTime", today);
    card.Set("endTime", today - 1);  // the last second of a day
  }
  card.Set("endTime", card.GetInt("endTime") + MonthCardRules::kDays * kDay);
  card.Set("days", days + std::string(MonthCardRules::kDays, '0'));
  Book(call, product);
})

ROUTE([](Call& call, const UL_villagecp_mcard_getInfo&) {
  CardOf(call);
  call.reply.Set("paylist", call.world.Shop()["products"]);
})

ROUTE([](Call& call, const UL_villagecp_mcard_getReward&) {
  constexpr int kGift = 50;
  BonDocument card = CardOf(call);
  std::string days = card.GetString("days", "").str();
  size_t today = size_t((Now() - card.GetInt("startTime")) / kDay);
  Need(Now() < card.GetInt("endTime") && today < days.size(), "还没有兽神勋章");
  Need(days[today] != '1', "今天已经领取过了");
  days[today] = '1';
  card.Set("days", days);
  Gain(call.me, "FBMoney", kGift);
})

}  // namespace
}  // namespace server
