// Gifts of the day: the weekly check-in, the first days, stamina, the cards.
#include <algorithm>

#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "server/activities/activities.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/purse.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- the weekly check-in ---

constexpr int kDays = 7;

// At VIP level 0 the week brings money 1000 and 2000, reputation 30, money 4000 and 5000,
// reputation 45, and at last 50 FBMoney. Each VIP level adds 500 to a day of money and 10 to the
// last day, and nothing to reputation.
BonArray WeekRewards(int vipLevel) {
  BonArray rewards;
  for (int day = 0; day < kDays; ++day) {
    if (day == kDays - 1)
      rewards.Add(BonDocument{{"FBMoney", 50 + 10 * vipLevel}});
    else if (day % 3 == 2)
      rewards.Add(BonDocument{{"reputation", 20 + 5 * day}});
    else
      rewards.Add(BonDocument{{"money", 1000 * (day + 1) + 500 * vipLevel}});
  }
  return rewards;
}

EVERY_DAY([](Call& call) {
  BonDocument week = call.me.EnsureBonDocument("mywreward");
  // A full week starts over with a new day and not at the seventh check-in itself. Until then
  // `days` stays at 7, which getReward refuses before it would read behind the table.
  if (week.GetInt("days") >= kDays) week.Set("days", 0);
})

ROUTE([](Call& call, const UL_villagecp_wreward_getInfo&) {
  call.reply.Set("wreward", BonDocument{{"rewards", WeekRewards(call.me.GetInt("vipLevel"))}});
})

constexpr const char* kCheckedIn = "checkedIn";  // the day's number; older saves have only `startTime`

bool IsCheckedIn(Call& call) {
  BonDocument own = Private(call.me), week = call.me.EnsureBonDocument("mywreward");
  if (own.Contains(kCheckedIn)) return own.GetInt(kCheckedIn) == PresentDay(call);
  // For older saves the sum is the last second covered. After a check-in yesterday it is one
  // second short of today's start, so the player may check in again.
  return week.GetInt("startTime") + week.GetInt("days") * kDay >= call.world.StartOfToday();
}

ROUTE([](Call& call, const UL_villagecp_wreward_getReward&) {
  BonDocument week = call.me.EnsureBonDocument("mywreward");
  int days = week.GetInt("days");
  Need(!IsCheckedIn(call) && days < kDays, "今天已经签过到了");
  for (const BonElement& gift : WeekRewards(call.me.GetInt("vipLevel")).At(days).AsBonDocument()) {
    Gain(call.me, gift.name.c_str(), gift.value.AsInt());
  }
  // Both the count and the day's mark must be set before CoverCheckIn, which works out `startTime`
  // from them.
  week.Set("days", days + 1);
  Private(call.me).Set(kCheckedIn, PresentDay(call));
  CoverCheckIn(call);
})

// --- the first days ---

ROUTE([](Call& call, const UL_villagecp_user_loginReward&) {
  int day = call.world.Clock().DaysBetween(call.me.GetInt("registerDate"), Now());  // as the client counts
  BonArray table = call.world.Config()["loginReward"].AsBonArray();
  BonDocument taken = Private(call.me).EnsureBonDocument("loginGifts");
  // Only the present day's gift can be taken, counted from 0 on the day of registration; a day
  // that was missed is lost.
  Need(day >= 0 && day < table.Count() && !taken.Contains(Concat(day)), "今天没有可以领取的礼物");
  constexpr struct {
    const char *gift, *field;
  } kKinds[] = {{"Amt", "money"},          {"FBAmt", "FBMoney"},         {"goods", "goodsNum"},
                {"monBall", "monBallNum"}, {"reputation", "reputation"}, {"mana", "mana"}};
  BonDocument gifts = table.At(day).AsBonDocument();
  for (auto [gift, field] : kKinds) Gain(call.me, field, gifts.GetInt(gift));
  GainExperience(call, gifts.GetInt("exp"));
  taken.Set(Concat(day), Now());
})

// --- stamina ---

// The first pick-up time after the last one taken, in days of UTC as the client counts them.
int NextStamina(Call& call) {
  // Here `today` is the UTC midnight before the last pick-up, not that of the present day. With
  // times at 12 and 18 o'clock, a pick-up at 13 leads to 18 of that day, and one at 19 to 12 of
  // the next. The times must be listed in ascending order.
  int last = call.me.GetInt("manaLastReceiveDate"), today = last / kDay * kDay;
  BonArray times = call.world.Config()["manaSetting"]["receiveTime"].AsBonArray();
  for (const BonValue& time : times) {
    if (today + time.AsInt() > last) return today + time.AsInt();
  }
  return today + kDay + times.At(0).AsInt();
}

ROUTE([](Call& call, const UL_villagecp_user_manaReceive&) {
  Need(NextStamina(call) < Now(), "还没到领取体力的时间");
  Gain(call.me, "mana", call.world.Config()["manaSetting"]["receiveNum"].AsInt());
  // Counting on from now lets all pick-up times that have passed lapse together, so they don't add
  // up.
  call.me.Set("manaLastReceiveDate", Now());
})

// --- the cards ---

ROUTE([](Call& call, const UL_villagecp_daylottery_lottery& asked) {
  // A request for 0 or fewer draws counts as one, which keeps the number of used draws from
  // shrinking.
  int times = std::max(1, asked.times), used = call.me.GetInt("usedDayLTimes");
  Need(times <= VipRow(call).GetInt("DayLTimes") - used, "今天的机会已经用完了");
  BonArray prizes = call.world.Config()["DayLottery"].AsBonArray(), drawn;
  for (int i = 0; i < times; ++i) {
    BonDocument prize = prizes.At(Random::Below(prizes.Count())).AsBonDocument();
    // The prize itself names the field of the player that grows, so a new prize needs no code
    // here.
    Gain(call.me, prize.GetString("influence").c_str(), prize.GetInt("num"));
    drawn.Add(prize);
  }
  call.me.Set("usedDayLTimes", used + times);
  call.reply.Set("lottery", drawn);
})

}  // namespace

// The client looks for the last second covered: `startTime` and the days taken together reach it.
void CoverCheckIn(Call& call) {
  BonDocument week = call.me.EnsureBonDocument("mywreward");
  int end =
      IsCheckedIn(call) ? int(call.world.Clock().StartOfDay(PresentDay(call) + 1)) : call.world.TodaySince();
  // Solved for `startTime`, so that adding `days` full days gives `end - 1`, the sum that
  // IsCheckedIn compares for older saves. It has to be worked out again whenever `days` changes.
  week.Set("startTime", end - 1 - week.GetInt("days") * kDay);
}

BonArray LoginRewards(Call& call) {
  constexpr int kTaken = 2;
  BonArray days;
  BonDocument taken = Private(call.me)["loginGifts"].AsBonDocument();
  for (const BonValue& row : call.world.Config()["loginReward"].AsBonArray()) {
    // The row belongs to the configuration that all players share, so the status goes into a copy.
    BonDocument day = CopyOf(row.AsBonDocument());
    // The count before adding is the day's number, the same key under which loginReward notes a
    // gift as taken.
    day.Set("status", taken.Contains(Concat(days.Count())) ? kTaken : 0);
    days.Add(day);
  }
  return days;
}

}  // namespace server
