// Gifts of the day: the weekly check-in, the first days, stamina, the cards.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/draws.h"
#include "server/purse.h"

namespace server {
namespace {

using game::Concat;

// Hands out the daily gifts and keeps a record of what was taken in the player's data. The
// check-in counts days in mywreward, the first days mark day numbers in loginGifts, stamina keeps
// the time of the last pick-up, and the lottery counts used chances. The claiming routes check
// that record first, add the gifts, then update the record and reply with the purse. LoginRewards
// reads the same loginGifts marks for callers elsewhere.
BonDocument UserWith(Call& call, std::initializer_list<const char*> fields) {
  BonDocument user = Purse(call.me);
  for (const char* field : fields) user.Set(field, call.me[field]);
  return user;
}

// --- the weekly check-in ---

constexpr int kWeek = 7;

BonArray WeekRewards(int vipLevel) {
  BonArray rewards;
  for (int day = 0; day < kWeek; ++day) {
    // Tested first because day 6 would otherwise fall to the money case. At VIP level 2 the week
    // gives 2000 and 3000 money, 30 reputation, 5000 and 6000 money, 45 reputation and 70 FBMoney.
    if (day == kWeek - 1)
      rewards.Add(BonDocument{{"FBMoney", 50 + 10 * vipLevel}});
    else if (day % 3 == 2)
      rewards.Add(BonDocument{{"reputation", 20 + 5 * day}});
    else
      rewards.Add(BonDocument{{"money", 1000 * (day + 1) + 500 * vipLevel}});
  }
  return rewards;
}

// `startTime` lies so that it and the days taken together reach the last second covered.
bool IsSignedIn(const BonDocument& week) {
  return week.GetInt("startTime") + week.GetInt("days") * kDay >= Now();
}

BonDocument Week(Call& call) {
  BonDocument week = call.me.EnsureBonDocument("mywreward");
  // A full week is cleared once its last day is past. Clearing it on that day would make
  // IsSignedIn false and open a second check-in. Skipped days do not reset the count.
  if (week.GetInt("days") >= kWeek && !IsSignedIn(week)) week.Set("days", 0);
  return week;
}

ROUTE_BY_NAME(wreward_getInfo, "gs", "villagecp/wreward/getInfo", [](Call& call) {
  BonDocument gifts{{"rewards", WeekRewards(call.me.GetInt("vipLevel"))}};
  return BonDocument{{"mywreward", Week(call)}, {"wreward", gifts}};
})

ROUTE_BY_NAME(wreward_getReward, "gs", "villagecp/wreward/getReward", [](Call& call) {
  BonDocument week = Week(call);
  if (IsSignedIn(week)) throw Refusal(1, "今天已经签过到了");
  int days = week.GetInt("days");
  // Week has turned a finished 7 into 0 by now, so days is 0 to 6 and fits the list.
  for (const BonElement& gift : WeekRewards(call.me.GetInt("vipLevel")).At(days).AsBonDocument()) {
    Gain(call.me, gift.name.c_str(), gift.value.AsInt());
  }
  week.Set("days", days + 1);
  // With T as today's start and days going from 2 to 3, this is T - 1 - 2 * kDay, and adding three
  // days gives T + kDay - 1, today's last second.
  week.Set("startTime", call.world.StartOfToday() + kDay - 1 - (days + 1) * kDay);
  return BonDocument{{"mywreward", week}, {"user", Purse(call.me)}};
})

// --- the first days ---

ROUTE_BY_NAME(loginReward, "gs", "villagecp/user/loginReward", [](Call& call) {
  int registered = call.me.GetInt("registerDate"), today = call.world.StartOfToday();
  // Rounding up counts the day starts since registering: six hours before today's start gives 1,
  // 25 hours before gives 2.
  int day = registered >= today ? 0 : (today - registered + kDay - 1) / kDay;
  BonArray table = call.world.Config()["loginReward"].AsBonArray();
  BonDocument taken = Private(call.me).EnsureBonDocument("loginGifts");
  if (day >= table.Count() || taken.Contains(Concat(day))) throw Refusal(1, "今天没有可以领取的礼物");
  constexpr struct {
    const char *gift, *field;
  } kKinds[] = {{"Amt", "money"},          {"FBAmt", "FBMoney"},         {"goods", "goodsNum"},
                {"monBall", "monBallNum"}, {"reputation", "reputation"}, {"mana", "mana"}};
  BonDocument gifts = table.At(day).AsBonDocument();
  for (auto [gift, field] : kKinds) Gain(call.me, field, gifts.GetInt(gift));
  GainExperience(call, gifts.GetInt("exp"));
  taken.Set(Concat(day), Now());
  return BonDocument{{"user", Purse(call.me)}};
})

// --- stamina ---

// The first pick-up time after the last one taken.
int NextStamina(Call& call) {
  // Here today is last cut down to a multiple of kDay, so receiveTime holds offsets from that
  // point and not from StartOfToday.
  int last = call.me.GetInt("manaLastReceiveDate"), today = last / kDay * kDay;
  BonArray times = call.world.Config()["manaSetting"]["receiveTime"].AsBonArray();
  for (const BonValue& time : times) {
    if (today + time.AsInt() > last) return today + time.AsInt();
  }
  return today + kDay + (times.Count() > 0 ? times.At(0).AsInt() : 0);
}

ROUTE_BY_NAME(manaReceive, "gs", "villagecp/user/manaReceive", [](Call& call) {
  if (NextStamina(call) >= Now()) throw Refusal(1, "还没到领取体力的时间");
  Gain(call.me, "mana", call.world.Config()["manaSetting"]["receiveNum"].AsInt());
  // Pick-ups missed in between are lost, since the next one is counted from now.
  call.me.Set("manaLastReceiveDate", Now());
  return BonDocument{{"user", UserWith(call, {"manaLastReceiveDate"})}};
})

// --- the cards ---

ROUTE_BY_NAME(lottery, "gs", "villagecp/daylottery/lottery", [](Call& call) {
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  int times = std::max(1, call.p.GetInt("times")), used = call.me.GetInt("usedDayLTimes") + times;
  // The whole request is refused if it goes over: with a limit of 3, 2 used and 2 asked, nothing
  // is drawn.
  if (used > vip.GetInt("DayLTimes")) throw Refusal(1, "今天的机会已经用完了");
  BonArray prizes = call.world.Config()["DayLottery"].AsBonArray(), drawn;
  for (int i = 0; i < times; ++i) {
    BonDocument prize = prizes.At(Between(0, prizes.Count() - 1)).AsBonDocument();
    Gain(call.me, prize.GetString("influence").c_str(), prize.GetInt("num"));
    drawn.Add(prize);
  }
  call.me.Set("usedDayLTimes", used);
  return BonDocument{{"lottery", drawn}, {"user", UserWith(call, {"usedDayLTimes"})}};
})

}  // namespace

BonArray LoginRewards(Call& call) {
  constexpr int kTaken = 2;
  BonArray days;
  BonDocument taken = Private(call.me)["loginGifts"].AsBonDocument();
  for (const BonValue& row : call.world.Config()["loginReward"].AsBonArray()) {
    // A copy, so that status is not written into the shared config.
    BonDocument day = CopyOf(row.AsBonDocument());
    // The count before adding is this row's index, the same key that loginReward sets.
    day.Set("status", taken.Contains(Concat(days.Count())) ? kTaken : 0);
    days.Add(day);
  }
  return days;
}

}  // namespace server
