// The pets of a couple. Each day both partners may feed one for free, and the second meal brings more
// intimacy; a pet that has eaten its fill leaves a present, one a day. It sleeps at night and has its moods
// by day.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/couples.h"
#include "net/requests/manor.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/marriage/marriage.h"

namespace server {
namespace {

using namespace game;  // its requests

using CoupleRules::kFull;
constexpr int kBreakfast = CoupleRules::kBreakfast * kHour, kDinner = CoupleRules::kDinner * kHour,
              kBedtime = 21 * kHour;

enum Status { kFine, kAsleep, kRestless, kThirsty, kIll, kBored };

constexpr int kWakesAt = kBreakfast - kHour;

// A pet gets hungry only between bedtime and midnight: it can be cared for only while full, has its wishes by
// day, and may get the day's first meal from midnight on. One meal makes up for a night.
void GrowHungry(const World& world, BonDocument pet) {
  constexpr int kEvery = kHour / 2, kBite = 5;
  auto isLate = [&](int time) { return time - int(world.Clock().StartOf(time)) >= kBedtime; };
  int full = pet.GetInt("full"), next = pet.GetInt("hTime");
  for (; next <= Now() || !isLate(next); next += kEvery) full -= isLate(next) ? kBite : 0;
  pet.Set("full", std::max(0, full));
  pet.Set("hTime", next);
}

// Half the time a pet lacks nothing.
void ChangeMood(BonDocument pet, int today) {
  constexpr int kLasts = 3 * kHour;
  if (Now() < pet.GetInt("sTime")) return;
  int hour = Now() - today, wakesAt = today + kWakesAt;
  bool isNight = hour >= kBedtime || Now() < wakesAt;
  pet.Set("status", isNight ? int(kAsleep) : Chance(50) ? int(kFine) : Between(kRestless, kBored));
  pet.Set("sTime", !isNight          ? std::min(Now() + kLasts, today + kBedtime)
                   : Now() < wakesAt ? wakesAt
                                     : wakesAt + kDay);
}

// Meals from nine to three, and from three to nine.
void LayTable(BonDocument pet, int today) {
  int time = Now() - today;
  int start = time < kDinner ? kBreakfast : time < kBedtime ? kDinner : kDay + kBreakfast;
  pet.Set("fsTime", today + start);
  pet.Set("feTime", today + start + 6 * kHour);
}

int KindOf(const BonDocument& pet) {
  constexpr int kFirst = 20801, kLast = 20805;
  return std::clamp(pet.GetInt("pId"), kFirst, kLast) - kFirst;
}

// When a pet last ate its fill is kept beside the pets, whose records are sent as they are.
constexpr const char* kSated = "sated";

// For having eaten its fill on the day that began at `today`, as things stand at `time`.
void LeavePresent(const BonDocument& couple, BonDocument pet, int today, int time) {
  constexpr int kWorth[] = {3000, 20, 50, 10, 5};  // by kind
  int sated = couple[kSated][Concat(pet.GetInt("pId"))].AsInt();
  if (sated < today || time < pet.GetInt("rTime")) return;
  pet.Set("reward", kWorth[KindOf(pet)] * (4 + pet.GetInt("lv")) / 5);
  pet.Set("rewarded", "");
  pet.Set("rTime", today + kDay + kBreakfast);
}

BonDocument MealOf(const BonDocument& pet, int uId) {
  for (const BonValue& meal : pet["feeded"].AsBonArray()) {
    if (meal["uId"].AsInt() == uId) return meal.AsBonDocument();
  }
  return nullptr;
}

// Neighbours feed a pet some minutes after the player, and on the same day, whether or not anybody looks.
void LetPartnerFeed(World& world, int uId, const BonDocument& couple, BonDocument pet, int until) {
  constexpr int kLater = 300;
  int partner = PartnerIn(couple, uId);
  BonDocument mine = MealOf(pet, uId);
  if (mine.IsNone() || !MealOf(pet, partner).IsNone() || !IsNeighbour(PlayerBy(world, partner))) return;
  int midnight = int(world.Clock().StartOfDay(pet.GetInt("day") + 1)),
      time = std::min(mine.GetInt("time") + kLater, midnight - 1);
  if (time <= until) FeedCouplePet(couple, pet, partner, time);
}

void LiveOn(World& world, int uId, const BonDocument& couple, BonDocument pet) {
  int today = world.TodaySince();
  LetPartnerFeed(world, uId, couple, pet, Now());
  GrowHungry(world, pet);
  ChangeMood(pet, today);
  if (Now() >= pet.GetInt("feTime")) LayTable(pet, today);
  LeavePresent(couple, pet, today, Now());
}

// What the pet's last day still brought after the player had looked for the last time.
void EndDay(Call& call, const BonDocument& couple, BonDocument pet) {
  int start = int(call.world.Clock().StartOfDay(pet.GetInt("day"))), end = start + kDay;
  LetPartnerFeed(call.world, call.uId(), couple, pet, end);
  LeavePresent(couple, pet, start, end);
}

// Whichever partner's day begins first; further west it is still yesterday.
EVERY_DAY([](Call& call) {
  int today = PresentDay(call);
  BonDocument couple = CoupleOf(call.world, call.uId());
  for (const BonElement& element : couple["pets"].AsBonDocument()) {
    BonDocument pet = element.value.AsBonDocument();
    if (GoesOn(pet.GetInt("day"), today)) continue;
    EndDay(call, couple, pet);
    pet.Set("day", today);
    pet.Set("feeded", BonArray());
  }
  TellPets(call);
})

}  // namespace

void FeedCouplePet(BonDocument couple, BonDocument pet, int uId, int time) {
  constexpr int kMeal = 40, kStep = 10, kGrows = 5;
  BonDocument meal = MealOf(pet, uId);
  if (meal.IsNone()) {
    bool isFirst = MealOf(pet, PartnerIn(couple, uId)).IsNone();
    GainIntimacy(couple, isFirst ? CoupleRules::kFirstMeal : CoupleRules::kBothMeals);
    meal = BonDocument{{"uId", uId}, {"fTimes", 0}, {"time", time}};
    pet["feeded"].AsBonArray().Add(meal);
  }
  meal.Set("fTimes", meal.GetInt("fTimes") + 1);
  meal.Set("fFB", kStep * meal.GetInt("fTimes"));
  pet.Set("full", std::min(kFull, pet.GetInt("full") + kMeal));
  if (pet.GetInt("full") == kFull) couple.EnsureBonDocument(kSated).Set(Concat(pet.GetInt("pId")), time);
  GrowCouplePet(pet, kGrows);
}

void GrowCouplePet(BonDocument pet, int points) {
  int level = pet.GetInt("lv"), held = pet.GetInt("exp") + points;
  auto needed = [&] { return 20 * level; };
  for (; held >= needed(); ++level) held -= needed();
  pet.Set("lv", level);
  pet.Set("exp", held);
  pet.Set("expMax", needed());
}

BonDocument NewCouplePet(World& world, BonDocument couple, int pId) {
  constexpr int kHungry = 30;
  BonDocument pet{{"cId", couple["cId"]},
                  {"pId", pId},
                  {"lv", 1},
                  {"reward", 0},
                  {"full", kHungry},
                  {"status", 0},
                  {"rTime", 0},
                  {"rewarded", ""},
                  {"hTime", Now() + 2 * kHour},
                  {"sTime", Now() + kHour / 2},
                  {"day", world.Clock().DayOf(Now())},
                  {"feeded", BonArray()}};
  GrowCouplePet(pet, 0);
  LayTable(pet, world.TodaySince());
  couple.EnsureBonDocument("pets").Set(Concat(pId), pet);
  return pet;
}

// A partner who has taken yesterday's gift waits for the next one; the other may still take his.
static BonDocument SeenBy(int uId, const BonDocument& pet) {
  bool isTaken = HasPiece(pet.GetString("rewarded", "").view(), ',', Concat(uId));
  if (!isTaken || Now() < pet.GetInt("rTime")) return pet;
  BonDocument seen = CopyOf(pet);
  seen.Set("reward", 0);
  seen.Set("rewarded", "");
  return seen;
}

BonArray CouplePets(World& world, int uId) {
  BonArray pets;
  BonDocument couple = CoupleOf(world, uId);
  for (const BonElement& element : couple["pets"].AsBonDocument()) {
    LiveOn(world, uId, couple, element.value.AsBonDocument());
    pets.Add(SeenBy(uId, element.value.AsBonDocument()));
  }
  return pets;
}

void TellPets(Call& call) {
  call.reply.Set("myCouplePets", CouplePets(call.world, call.uId()));  // they may bring the couple closer
  TellCouple(call);
}

BonDocument CouplePetOf(Call& call, int pId) {
  BonDocument couple = MyCouple(call), pet = couple["pets"][Concat(pId)].AsBonDocument();
  Need(!pet.IsNone(), "你们还没有这只宝宝");
  LiveOn(call.world, call.uId(), couple, pet);
  return pet;
}

// --- what the player does with them ---

namespace {

ROUTE([](Call& call, const UL_user_couple_getMyPets&) { TellPets(call); })

ROUTE([](Call& call, const UL_user_couple_getPet& asked) {
  BonDocument couple = MyCouple(call), row = call.world.Row("couplePet", "Id", asked.pId);
  Need(!row.IsNone() && couple.GetInt("lv") >= row.GetInt("reqLv"), "你们的亲密度还不够");
  if (couple["pets"][Concat(asked.pId)].IsNone()) NewCouplePet(call.world, couple, asked.pId);
  TellPets(call);
})

ROUTE([](Call& call, const UL_user_couple_feedPet& asked) {
  BonDocument pet = CouplePetOf(call, asked.pId), meal = MealOf(pet, call.uId());
  Need(meal.IsNone() || pet.GetInt("full") < kFull, "宝宝已经吃饱了");
  if (!meal.IsNone()) Pay(call, {.diamonds = meal.GetInt("fFB")});
  FeedCouplePet(MyCouple(call), pet, call.uId());
  TellPets(call);
})

ROUTE([](Call& call, const UL_user_couple_carePet& asked) {
  constexpr int kGrows = 10;
  BonDocument pet = CouplePetOf(call, asked.pId);
  Need(pet.GetInt("status") > kAsleep, "宝宝现在不需要照顾");
  pet.Set("status", int(kFine));
  GrowCouplePet(pet, kGrows);
  TellPets(call);
})

ROUTE([](Call& call, const UL_user_couple_getReward& asked) {
  constexpr const char* kKinds[] = {"money", "reputation", "YueLi", "mana", "FBMoney"};
  BonDocument pet = CouplePetOf(call, asked.pId);
  String taken = pet.GetString("rewarded", ""), me = Concat(call.uId());
  Need(pet.GetInt("reward") > 0 && !HasPiece(taken.view(), ',', me.view()), "现在没有礼物");
  Gain(call.me, kKinds[KindOf(pet)], pet.GetInt("reward"));
  pet.Set("rewarded", taken.IsEmpty() ? me : String(Concat(taken, ",", me)));
  TellPets(call);
})

}  // namespace
}  // namespace server
