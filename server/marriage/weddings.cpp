// The wedding hall, which opens by the player's clock, and the guests.
#include <algorithm>

#include "data/rules/couples.h"
#include "net/requests/manor.h"
#include "server/marriage/marriage.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- booking ---

constexpr int kDays = 8;

// Today's first hour, or tomorrow's once the hour of kLastWedding has begun. Until then the result
// may already have passed; BookedAt marks such hours as full.
int FirstHour(const World& world) {
  int today = int(world.Clock().StartOf(Now()));
  bool isOver = Now() >= today + CoupleRules::kLastWedding * kHour;
  return today + (isOver ? kDay : 0) + CoupleRules::kFirstWedding * kHour;
}

// Weddings booked for that hour. The hall holds 200; nobody marries in the past.
int BookedAt(int time) {
  // The count follows from the hour alone, so everybody sees the same and a new booking does not
  // change it. Hour 100 gives 3700 % 240 = 100, which is free; hour 6 gives 222, more than the
  // hall holds. kPast is above that limit too, which is what rules out past hours.
  constexpr int kPast = 999, kMost = 240, kStep = 37;
  return time <= Now() ? kPast : time / kHour * kStep % kMost;
}

ROUTE([](Call& call, const UL_user_couple_getWeddingTimes&) {
  int first = FirstHour(call.world);
  std::string counts;
  // One count for each of 192 hours in a row; the place in the list tells the hour, counted from
  // sTime.
  for (int hour = 0; hour < kDays * 24; ++hour)
    counts += Concat(hour ? "," : "", BookedAt(first + hour * kHour));
  call.reply.Set("weddingTimes", BonDocument{{"sTime", first}, {"times", counts}});
})

ROUTE([](Call& call, const UL_user_couple_reserveWedding& asked) {
  constexpr int kHolds = 200;
  BonDocument couple = MyCouple(call);
  BonArray prices = call.world.Tables()["couple"]["weddingFBs"].AsBonArray();
  Need(couple.GetInt("wState") == kNoWedding, "你们的婚礼已经定好了");
  // Sizes count from 0, unlike rings, and must be known to be in range before the price is looked
  // up.
  bool isKnown = asked.size >= 0 && asked.size < prices.Count();
  // Only the far end is checked here; a time that has passed fails at BookedAt below.
  Need(isKnown && asked.sTime <= FirstHour(call.world) + kDays * kDay, "现在不能预订这场婚礼");
  Need(BookedAt(asked.sTime) <= kHolds, "这个时间已经订满了");
  Pay(call, {.diamonds = prices[asked.size].AsInt()});
  couple.Set("wsTime", asked.sTime);
  couple.Set("wSize", asked.size);
  couple.Set("wState", int(kBooked));
  couple.Set("guests", BonDocument());
  TellCouple(call);
})

ROUTE([](Call& call, const UL_user_couple_updateWedding& asked) {
  // Kept by player, so each partner replaces only his own words. No booking is needed for it.
  MyCouple(call).EnsureBonDocument("vows").Set(Concat(call.uId()), asked.desc);
  TellCouple(call);
})

// --- at the wedding ---

// A guest gives once, and is honoured for it.
ROUTE([](Call& call, const UL_user_couple_partakeWedding& asked) {
  constexpr int kCrystals = 10;
  // Brings wState up to date before it is checked below, as weddings begin and end only when
  // somebody asks.
  LetCouplesLive(call);
  BonDocument couple = CoupleBy(call.world, asked.cId), guests = couple.EnsureBonDocument("guests");
  Need(couple.GetInt("wState") == kHeld, "婚礼已经结束了");
  Need(couple.GetInt("uId1") != call.uId() && couple.GetInt("uId2") != call.uId(), "这是你自己的婚礼");
  Need(!guests.Contains(Concat(call.uId())), "你已经送过礼了");
  Pay(call, {.gold = CoupleRules::kWeddingGift});
  // This entry is what the check for a second gift finds, so it must be written whenever the gift
  // has been paid.
  guests.Set(Concat(call.uId()), Now());
  // A size of 0 brings 10 crystals, a size of 2 brings 30; the honour comes from the table by the
  // same index.
  int size = couple.GetInt("wSize"), crystals = kCrystals * (size + 1),
      honour = call.world.Tables()["couple"]["weddingGifts"][size].AsInt();
  Gain(call.me, "reputation", honour);
  Gain(call.me, "YueLi", crystals);
  call.reply.Set("user", BonDocument{{"repDelta", honour}, {"YueLiDelta", crystals}});
})

ROUTE([](Call& call, const UL_user_couple_getWedding& asked) {
  call.reply.Set("couple", WeddingOf(call.world, CoupleBy(call.world, asked.cId)));
})

ROUTE([](Call& call, const UL_user_couple_getMyWedding&) {
  LetCouplesLive(call);
  TellCouple(call);
})

ROUTE([](Call& call, const UL_user_couple_refreshWeddings&) { LetCouplesLive(call); })

}  // namespace
}  // namespace server
