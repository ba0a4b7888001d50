/*
 * Keeps a list of diamond changes in the player's private data and answers from it what he has
 * spent. A request is noted by comparing the count from before it with the count after it, so it
 * gets one entry for its net change. Refunds write their own entry and are left out of that
 * comparison by a running sum. The payment they undo is marked, and marked entries no longer count
 * as spent.
 */
#include "server/purchases/diamond_log.h"

#include "net/requests/village_n_to_y.h"
#include "server/purse.h"

namespace server {

// The first matching start wins, so a longer route has to stand before the shorter one that it
// begins with: "villagecp/dragon/fight" before "villagecp/dragon", and "user/couple" after its
// special cases. isGain matters only for routes that match nothing.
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
                {"villagecp/user/loginReward", "新岛主的礼物"},
                {"villagecp/wreward", "每日签到"},
                {"villagecp/daylottery", "每日翻牌"},
                {"villagecp/user/getLvReward", "冲级奖励"},
                {"villagecp/artifacts2/buyRefineStone", "购买精炼石"},
                {"villagecp/artifacts2", "神器"},
                {"villagecp/chat/buyHorn", "购买小喇叭"},
                {"villagecp/pay", "充值"},
                {"villagecp/mcard", "兽神勋章"},
                {"villagecp/reward", "奖励"},
                {"villagecp/mission", "任务和成就"},
                {"villagecp/petExchange", "交易所"},
                {"villagecp/dragon/fight", "天界试炼"},
                {"villagecp/dragon", "天界商店"},
                {"villagecp/shopping", "红包"},
                {"villagecp/breed", "孵化"},
                {"villagecp/gacha", "猎人屋"},
                {"villagecp/catch2", "雷达"},
                {"villagecp/petgift", "天赋"},
                {"villagecp/pettrain2", "培养"},
                {"villagecp/succession", "传承"},
                {"villagecp/magicspace2", "魔力空间"},
                {"villagecp/meditation2", "冥想殿"},
                {"villagecp/roleskill", "魔法学院"},
                {"villagecp/dungeon", "副本"},
                {"villagecp/treasure2", "藏宝图"},
                {"villagecp/ladder", "竞技场"},
                {"villagecp/escort", "镖局"},
                {"villagecp/newfight", "新人王大赛"},
                {"villagecp/mfight", "武道大会"},
                {"villagecp/trade", "商队"},
                {"villagecp/nameCard", "送花"},
                {"villagecp/worship2", "拜神"},
                {"villagecp/mentor", "师徒"},
                {"villagecp/guild", "公会"},
                {"user/couple/divorce", "和伙伴分开"},
                {"user/couple/feedPet", "喂宝宝"},
                {"user/couple/getReward", "宝宝的礼物"},
                {"user/couple", "结婚"},
                {"villagecp/mine", "矿井"},
                {"villagecp/gem/", "宝石商人"},
                {"villagecp/catchcat", "怪兽抓抓乐"},
                {"villagecp/actMine", "宝藏挖挖乐"}};
  for (auto& [start, text] : kTexts) {
    if (route.starts_with(start)) return text;
  }
  return isGain ? "其他收入" : "其他花费";
}

static BonArray Log(BonDocument player) {
  // The list is created on first use. The stored list itself is returned, so what callers add or
  // mark in it stays.
  if (!Private(player).Contains("diamondLog")) Private(player).Set("diamondLog", BonArray());
  return Private(player)["diamondLog"].AsBonArray();
}

static void Note(BonDocument player, int change, const char* what) {
  constexpr int kMost = 2000;
  BonArray log = Log(player);
  // The balance is read here, so the diamonds must have changed before Note is called.
  log.Add(BonDocument{
      {"dateline", Now()}, {"tradeFBAMT", change}, {"FBbalance", player["FBMoney"]}, {"shopDesc", what}});
  // The oldest entries stand in front and go first.
  if (log.Count() > kMost) log.RemoveRange(0, log.Count() - kMost);
}

constexpr const char* kGivenBack = "givenBack";  // a player's: their sum. An entry's: it isn't spent

// A refund raises both numbers and so leaves the difference alone: 500 less 100 is 400, and after
// 30 are given back, 530 less 130 is still 400. Without this NoteDiamonds would log the refund a
// second time.
int DiamondsToNote(const BonDocument& player) {
  return player.GetInt("FBMoney") - player[kPrivate][kGivenBack].AsInt();
}

void NoteDiamonds(BonDocument player, int before, const std::string& route) {
  // `before` has to come from DiamondsToNote as well; the plain balance would show earlier refunds
  // as a change.
  int change = DiamondsToNote(player) - before;
  if (change != 0) Note(player, change, Describe(route, change > 0));
}

void GiveBackDiamonds(BonDocument player, int price, int paidAt, const std::string& route) {
  for (const BonValue& entry : Log(player)) {
    // Looks for the oldest unmarked entry of exactly this price since paidAt. Marking one and
    // stopping lets two equal payments be given back separately. If none matches, the diamonds are
    // still returned, but no spending is struck out.
    bool isIt = entry["dateline"].AsInt() >= paidAt && entry["tradeFBAMT"].AsInt() == -price;
    if (!isIt || !entry[kGivenBack].IsNone()) continue;
    entry.AsBonDocument().Set(kGivenBack, true);
    break;
  }
  Gain(player, "FBMoney", price);
  Gain(Private(player), kGivenBack, price);
  Note(player, price, Describe(route, true));
}

int DiamondsSpent(const BonDocument& player, int from, int until) {
  int sum = 0;
  for (const BonValue& entry : player[kPrivate]["diamondLog"].AsBonArray()) {
    int time = entry["dateline"].AsInt(), change = entry["tradeFBAMT"].AsInt();
    // `until` itself is excluded, so spans that follow each other never count an entry twice.
    // Changes are negative when spent, hence the subtraction.
    if (from <= time && time < until && change < 0 && entry[kGivenBack].IsNone()) sum -= change;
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
