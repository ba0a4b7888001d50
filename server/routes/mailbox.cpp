// Rewards that wait for the player to take them.
#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
#include "server/rewards.h"

namespace server {
namespace {

// Rewards wait in two lists inside the player's document. Send adds an entry to "myReward" and
// raises the "reward" flag, getmyreward lowers that flag and returns both lists, and the two
// receive routes take one entry out by its id and hand its text to Grant. A gift code comes the
// same way: it is noted as used, and its reward goes through Send.
BonArray ListOf(BonDocument player, const char* name) {
  if (!player.Contains(name)) player.Set(name, BonArray());
  return player[name].AsBonArray();
}

// The entry leaves the list before the caller grants it, so a second request with the same id
// finds nothing and is refused.
BonDocument TakeOut(BonArray rewards, const char* idField, int id) {
  for (int i = 0; i < rewards.Count(); ++i) {
    BonDocument reward = rewards.At(i).AsBonDocument();
    if (reward.GetInt(idField) != id) continue;
    rewards.RemoveAt(i);
    return reward;
  }
  throw Refusal(1, "这份奖励已经不在了");
}

ROUTE_BY_NAME(getmyreward, "gs", "villagecp/reward/getmyreward", [](Call& call) {
  call.me.Set("reward", 0);
  for (const BonValue& reward : ListOf(call.me, "myReward")) {  // a newcomer's have no date yet
    BonDocument gift = reward.AsBonDocument();
    if (gift.GetInt("dateline") == 0) gift.Set("dateline", call.me["registerDate"]);
  }
  return BonDocument{{"myReward", ListOf(call.me, "myReward")},
                     {"reward_entire", ListOf(call.me, "reward_entire")}};
})

// The client books the counts itself.
ROUTE_BY_NAME(rewardReceive, "gs", "villagecp/reward/receive", [](Call& call) {
  BonDocument reward = TakeOut(ListOf(call.me, "myReward"), "id", call.p.GetInt("id"));
  return Grant(call, reward.GetString("reward", ""));
})

ROUTE_BY_NAME(rewardReceiveEntire, "gs", "villagecp/reward/receiveEntire", [](Call& call) {
  BonDocument reward = TakeOut(ListOf(call.me, "reward_entire"), "rId", call.p.GetInt("id"));
  // Both parts are paid in one Grant call, as one list joined by a bar.
  return Grant(call, game::Concat(reward.GetString("rewardNormal"), "|", reward.GetString("rewardEspecial")));
})

ROUTE([](Call& call, const game::UL_villagecp_giftCode_conversionGift& asked) {
  String code = game::ToLower(game::Trim(asked.giftId.view()));
  BonDocument used = Private(call.me).EnsureBonDocument("giftCodes"), gift;
  // The typed code was trimmed and put in lower case, while the table's codes are compared as they
  // stand, so they must be kept in lower case. Without a match gift stays empty, and the check for
  // "reward" refuses.
  for (const BonValue& row : call.world.Shop()["codes"].AsBonArray()) {
    if (row["code"].AsString() == code) gift = row.AsBonDocument();
  }
  Need(gift.Contains("reward"), "没有这个礼包码");
  Need(!used.Contains(code.view()), "这个礼包码已经用过了");
  used.Set(code, Now());
  Send(call.me, gift.GetString("reward"), gift.GetString("desc"));
})

}  // namespace

void Send(BonDocument player, const String& rewards, const String& text) {
  constexpr int kNewcomers = 100;  // up to here the ids are those of new_player.json
  ListOf(player, "myReward")
      .Add(BonDocument{{"id", kNewcomers + World::NextId(player, "reward")},
                       {"reward", rewards},
                       {"desc", text},
                       {"dateline", Now()}});
  player.Set("reward", 1);  // the next heartbeat tells of it
}

}  // namespace server
