// Rewards that wait for the player to take them.
#include "server/rewards.h"

namespace server {
namespace {

BonArray ListOf(BonDocument player, const char* name) {
  if (!player.Contains(name)) player.Set(name, BonArray());
  return player[name].AsBonArray();
}

BonDocument TakeOut(BonArray rewards, const char* idField, int id) {
  for (int i = 0; i < rewards.Count(); ++i) {
    BonDocument reward = rewards.At(i).AsBonDocument();
    if (reward.GetInt(idField) != id) continue;
    rewards.RemoveAt(i);
    return reward;
  }
  throw Refusal(1, "这份奖励已经不在了");
}

ROUTE(getmyreward, "gs", "villagecp/reward/getmyreward", [](Call& call) {
  call.me.Set("reward", 0);
  for (const BonValue& reward : ListOf(call.me, "myReward")) {  // a newcomer's have no date yet
    BonDocument gift = reward.AsBonDocument();
    if (gift.GetInt("dateline") == 0) gift.Set("dateline", call.me["registerDate"]);
  }
  return BonDocument{{"myReward", ListOf(call.me, "myReward")},
                     {"reward_entire", ListOf(call.me, "reward_entire")}};
})

// The client books the counts itself.
ROUTE(rewardReceive, "gs", "villagecp/reward/receive", [](Call& call) {
  BonDocument reward = TakeOut(ListOf(call.me, "myReward"), "id", call.p.GetInt("id"));
  return Grant(call, reward.GetString("reward", ""));
})

ROUTE(rewardReceiveEntire, "gs", "villagecp/reward/receiveEntire", [](Call& call) {
  BonDocument reward = TakeOut(ListOf(call.me, "reward_entire"), "rId", call.p.GetInt("id"));
  return Grant(call, game::Concat(reward.GetString("rewardNormal"), "|", reward.GetString("rewardEspecial")));
})

}  // namespace
}  // namespace server
