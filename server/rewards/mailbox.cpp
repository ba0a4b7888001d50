// Rewards that wait for the player to take them.
#include "core/text/split.h"
#include "core/time_util.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

// Callers add to and remove from the result without setting it back, so it has to be the player's
// own list. That is why a missing one is stored first and then read from the record.
BonArray ListOf(BonDocument player, const char* name) {
  if (!player.Contains(name)) player.Set(name, BonArray());
  return player[name].AsBonArray();
}

ROUTE([](Call& call, const UL_villagecp_reward_getmyreward&) {
  // Looking into the mailbox clears the mark that Send and the daily gifts set.
  call.me.Set("reward", 0);
  for (const BonValue& reward : ListOf(call.me, "myReward")) {  // a newcomer's have no date yet
    BonDocument gift = reward.AsBonDocument();
    if (gift.GetInt("dateline") == 0) gift.Set("dateline", call.me["registerDate"]);
  }
  for (const char* list : {"myReward", "reward_entire"}) call.reply.Set(list, ListOf(call.me, list));
})

// --- taking one ---

BonDocument TakeOut(BonArray rewards, const char* idField, int id) {
  // The reward leaves the list before it is handed out, so a second request for the same id finds
  // nothing and ends in the refusal.
  for (int i = 0; i < rewards.Count(); ++i) {
    BonDocument reward = rewards.At(i).AsBonDocument();
    if (reward.GetInt(idField) != id) continue;
    rewards.RemoveAt(i);
    return reward;
  }
  throw Refusal(1, "这份奖励已经不在了");
}

void Hand(Call& call, const String& rewards) {
  call.clientBooks = {"FBMoney", "money",      "goodsNum", "YueLi",      "mana",
                      "soul",    "monBallNum", "Orange",   "myGiftStuff"};
  Grant(call, rewards);
}

ROUTE([](Call& call, const UL_villagecp_reward_receive& asked) {
  Hand(call, TakeOut(ListOf(call.me, "myReward"), "id", asked.id).GetString("reward", ""));
})

ROUTE([](Call& call, const UL_villagecp_reward_receiveEntire& asked) {
  BonDocument reward = TakeOut(ListOf(call.me, "reward_entire"), "rId", asked.id);
  // Both halves become one text with the separator that Grant splits at. An empty half yields no
  // entry with a colon, and Grant passes over it.
  Hand(call, Concat(reward.GetString("rewardNormal"), "|", reward.GetString("rewardEspecial")));
})

// --- gifts to everybody who was there before the holiday ---

// A number for this year's: 20270101.
int NumberOf(const BonValue& holiday, int year) {
  return (year * 100 + holiday["month"].AsInt()) * 100 + holiday["day"].AsInt();
}

EVERY_DAY([](Call& call) {
  BonArray gifts = ListOf(call.me, "reward_entire");
  BonDocument given = Private(call.me).EnsureBonDocument("holidays");
  // Runs from the end, so that removing one doesn't shift those still to be looked at.
  for (int i = gifts.Count(); i-- > 0;) {
    if (gifts.At(i)["endDateline"].AsInt() > Now()) continue;
    given.Remove(Concat(gifts.At(i)["rId"].AsInt()));  // comes again if a wrong clock ended it
    gifts.RemoveAt(i);
  }
  const int today = call.world.StartOfToday();
  for (const BonValue& holiday : call.world.Shop()["holidays"].AsBonArray()) {
    // Looks back as many days as the holiday lasts. With 3 days it tries today, yesterday and the
    // day before, so a holiday that began two days ago is still given.
    for (int ago = 0; ago < holiday["days"].AsInt(); ++ago) {
      // The zone is added only to read the calendar date; start below stays a plain timestamp.
      DateTime date = TimeUtil::Timestamp2DateTime(today - ago * kDay + call.world.Clock().zone);
      if (date.month != holiday["month"].AsInt() || date.day != holiday["day"].AsInt()) continue;
      int number = NumberOf(holiday, date.year), start = today - ago * kDay;
      // A gift that was taken is gone from the list but still noted in holidays, which keeps it
      // from coming twice. Whoever registered after the holiday's first day began gets none.
      if (given.Contains(Concat(number)) || call.me.GetInt("registerDate") > start) continue;
      given.Set(Concat(number), today);
      gifts.Add(BonDocument{{"rId", number},
                            {"rewardNormal", holiday["reward"]},
                            {"rewardEspecial", ""},
                            {"rewardDesc", holiday["desc"]},
                            {"startDateline", start},
                            {"endDateline", start + holiday["days"].AsInt() * kDay},
                            {"regDateline", start}});
      call.me.Set("reward", 1);  // the next heartbeat tells of it
    }
  }
  // The mark goes only when both lists are empty, since either of them can have set it.
  if (gifts.Count() == 0 && ListOf(call.me, "myReward").Count() == 0) call.me.Set("reward", 0);
})

// --- gift codes ---

ROUTE([](Call& call, const UL_villagecp_giftCode_conversionGift& asked) {
  // What the player typed is trimmed and lowered, but the table's codes are compared as they
  // stand, so they have to be in lower case there.
  String code = ToLower(Trim(asked.giftId.view()));
  BonDocument used = Private(call.me).EnsureBonDocument("giftCodes"), gift;
  for (const BonValue& row : call.world.Shop()["codes"].AsBonArray()) {
    if (row["code"].AsString() == code) gift = row.AsBonDocument();
  }
  Need(gift.Contains("reward"), "没有这个礼包码");
  Need(!used.Contains(code.view()), "这个礼包码已经用过了");
  // Codes are noted per player, in the lowered form, so another spelling of the same code counts
  // as used.
  used.Set(code, Now());
  Send(call.me, gift.GetString("reward"), gift.GetString("desc"));
})

}  // namespace

// The id is moved up by 100, so that a NextId of 7 gives 107 and can't meet a newcomer's. A time
// of 0 would count as no date, and the mailbox route would put the registration date in its place.
void Send(BonDocument player, const String& rewards, const String& text, int time) {
  constexpr int kNewcomers = 100;  // up to here the ids are those of new_player.json
  ListOf(player, "myReward")
      .Add(BonDocument{{"id", kNewcomers + World::NextId(player, "reward")},
                       {"reward", rewards},
                       {"desc", text},
                       {"dateline", time}});
  player.Set("reward", 1);  // the next heartbeat tells of it
}

}  // namespace server
