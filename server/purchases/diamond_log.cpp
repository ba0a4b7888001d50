#include "server/purchases/diamond_log.h"

#include "net/requests/village_n_to_y.h"

namespace server {

static const char* Describe(const std::string& route, bool isGain) {
  constexpr struct {
    const char *route, *text;
  } kTexts[] = {{"manorcp/layout", "建造和加速"},
                {"villagecp/building", "种田和扩容"},
                {"villagecp/user/manaTrade", "购买体力"},
                {"villagecp/user/goldTrade", "购买金币"},
                {"villagecp/user/goodsTrade", "购买食物"},
                {"villagecp/user/monBall", "购买怪兽球"},
                {"villagecp/user/buyStuffKnapsack", "扩大背包"},
                {"villagecp/artifacts2/buyRefineStone", "购买精炼石"},
                {"villagecp/chat/buyHorn", "购买小喇叭"},
                {"villagecp/pay", "充值"},
                {"villagecp/mcard", "兽神勋章"},
                {"villagecp/reward", "奖励"},
                {"villagecp/petExchange", "交易所"},
                {"villagecp/dragon", "天界商店"},
                {"villagecp/shopping", "红包"}};
  for (auto& [start, text] : kTexts) {
    if (route.starts_with(start)) return text;
  }
  return isGain ? "其他收入" : "其他花费";
}

void NoteDiamonds(BonDocument player, int before, const std::string& route) {
  constexpr int kMost = 2000;
  int now = player.GetInt("FBMoney"), change = now - before;
  if (change == 0) return;
  if (!Private(player).Contains("diamondLog")) Private(player).Set("diamondLog", BonArray());
  BonArray log = Private(player)["diamondLog"].AsBonArray();
  log.Add(BonDocument{{"dateline", Now()},
                      {"tradeFBAMT", change},
                      {"FBbalance", now},
                      {"shopDesc", Describe(route, change > 0)}});
  if (log.Count() > kMost) log.RemoveRange(0, log.Count() - kMost);
}

int DiamondsSpent(const BonDocument& player, int from, int until) {
  int sum = 0;
  for (const BonValue& entry : player[kPrivate]["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
    if (from <= time && time < until && change < 0) sum -= change;
  }
  return sum;
}

ROUTE([](Call& call, const game::UL_villagecp_shopping_getMyShoppingLog& asked) {
  BonArray entries;
  for (const BonValue& entry : Private(call.me)["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt();
    if (asked.beginTime <= time && time < asked.beginTime + kDay) entries.Add(entry);
  }
  call.reply.Set("myShoppingLog", entries);
})

}  // namespace server
