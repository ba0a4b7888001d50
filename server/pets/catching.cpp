// The radar and catching wild pets.
#include "data/seeds/stuff_type.h"
#include "net/requests/village_a_to_f.h"
#include "server/draws.h"
#include "server/events.h"
#include "server/pets/pets.h"
#include "server/rewards/rewards.h"

namespace server {
namespace {

using namespace game;  // its requests

BonDocument Rule(const Call& call) {
  return call.world.Tables()["PetCatch"].AsBonDocument();
}

// --- who is about ---

using Species = std::vector<BonDocument>;

template <class Fits>
Species SpeciesThat(const Call& call, Fits fits) {
  Species found;
  for (const BonValue& row : call.world.Tables()["pet"].AsBonArray()) {
    if (fits(row["takeType"].AsInt(), row["rare"].AsInt())) found.push_back(row.AsBonDocument());
  }
  return found;
}

Species Wild(const Call& call, int rarest) {
  constexpr int kWild = 1;
  return SpeciesThat(call, [&](int way, int rare) { return way == kWild && rare <= rarest; });
}

int Rarest(const Call& call) {  // that this player meets
  return 2 + call.me.GetInt("level") / 8;
}

// During their event one to three species that nobody meets otherwise; different ones each time.
Species Visitors(const Call& call) {
  constexpr const char* kEvent = "mapActPet";
  constexpr int kHunted = 2, kPast = 4, kRarest = 3, kInThreeEvents = 1 + 2 + 3;
  if (!IsOn(call.world, kEvent)) return {};
  Species all = SpeciesThat(
      call, [](int way, int rare) { return (way == kHunted || way == kPast) && rare <= kRarest; });
  int number = 2 * call.world.Week() + (EventStart(call.world, kEvent) > call.world.WeekSince());
  constexpr int kBefore[] = {0, 1, 3};
  size_t first = size_t(number / 3 * kInThreeEvents + kBefore[number % 3]);
  Species visitors;
  for (int i = 0; i <= number % 3; ++i) visitors.push_back(all[(first + size_t(i)) % all.size()]);
  return visitors;
}

BonDocument Catch(Call& call) {
  BonDocument found = call.me.EnsureBonDocument("myCatch");
  if (!found.Contains("pets")) found.Set("pets", BonArray());
  std::string all;
  for (const BonDocument& row : Wild(call, Rarest(call)))
    all += Concat(all.empty() ? "" : ",", row.GetInt("pId"));
  found.Set("allpets", all);
  BonArray visitors;
  int end = WindowOf(call.world, "mapActPet").end;
  for (const BonDocument& row : Visitors(call))
    visitors.Add(BonDocument{{"pId", row["pId"]}, {"endTime", end}});
  found.Set("actAllPets", visitors);
  return found;
}

// Asked when the map opens: a search that was left unfinished comes back.
ROUTE([](Call& call, const UL_villagecp_catch2_getInfo&) { call.reply.Set("myCatch", Catch(call)); })

// --- searching ---

int RadarLevel(const Call& call) {
  return std::max(1, call.me.GetInt("radarLevel"));
}

BonDocument RuleOf(const Call& call, int level) {
  return call.world.Row("PetCatch.radarRule", "radarLevel", level);
}

void Rest(Call& call) {
  BonDocument found = Catch(call), rule = Rule(call);
  int left = std::max(0, found.GetInt("cdEndTime") - Now()), most = rule.GetInt("TimeMax");
  Need(left <= most, "雷达还在休息");
  left += rule.GetInt("Time");
  found.Set("cdEndTime", Now() + left);
  found.Set("cdIsRed", left > most ? 1 : 0);
}

int HowMany(const Call& call) {
  BonDocument rule = RuleOf(call, RadarLevel(call));
  return Between(rule.GetInt("pNumMin"), rule.GetInt("pNumMax"));
}

// `angle`: on the radar, in hundredths of a degree. `times`: the number of this search in a quick catch.
void Find(Call& call, const BonDocument& species, int rate, int angle, int times) {
  Catch(call)["pets"].AsBonArray().Add(
      BonDocument{{"Id", World::NextId(call.me, "wild")},
                  {"pId", species["pId"]},
                  {"pLevel", 1 + Random::Below(1 + call.me.GetInt("level") / 3)},
                  {"catchRate", rate},
                  {"angle", angle},
                  {"useBall", 0},
                  {"catched", 0},
                  {"exp", 0},
                  {"times", times}});
}

void Search(Call& call, int times) {
  constexpr int kVisits = 25;
  Rest(call);
  int count = HowMany(call);
  Species wild = Wild(call, Rarest(call)), visitors = Visitors(call);
  for (int i = 0; i < count; ++i) {
    bool isVisitor = !visitors.empty() && Chance(kVisits);
    const BonDocument& species = Random::Pick(isVisitor ? visitors : wild);
    int rate = std::max(8, 88 - species.GetInt("rare") * 14 - Random::Below(16));
    int angle = i * 36000 / count + Random::Below(9000 / count);  // so that markers don't cover each other
    Find(call, species, rate, angle, times);
  }
}

// A lesson's pets are common ones and can't get away. The more there are, the lower their rate, so that they
// stand in a ring on the radar in which none covers another.
constexpr const char* kIsLesson = "isLessonOnRadar";

void SearchInLesson(Call& call) {
  constexpr int kCommon = 1;
  Rest(call);
  int count = HowMany(call);
  Species common = Wild(call, kCommon);
  for (int i = 0; i < count; ++i) Find(call, Random::Pick(common), 82 - 6 * count, i * 36000 / count, 0);
}

// The client names the lesson that is under way, or else a task that the player has.
ROUTE([](Call& call, const UL_villagecp_catch2_search& asked) {
  bool isLesson = !call.world.Row("Mission.MissionGuide", "mId", asked.mId).IsNone();
  Catch(call).Set("pets", BonArray());
  Private(call.me).Set(kIsLesson, isLesson ? 1 : 0);
  isLesson ? SearchInLesson(call) : Search(call, 0);
})

ROUTE([](Call& call, const UL_villagecp_catch2_abandonAll&) { Catch(call).Set("pets", BonArray()); })

// --- catching ---

bool Succeeds(const BonDocument& pet, bool withBall) {
  constexpr int kBall = 30;
  return Chance(pet.GetInt("catchRate") + (withBall ? kBall : 0));
}

void UseBall(Call& call) {
  Need(call.me.GetInt("monBallNum") > 0, "没有怪兽球了");
  Gain(call.me, "monBallNum", -1);
}

// Whether the pet is caught or not, it is gone.
BonDocument TakeFound(Call& call, int id) {
  BonArray pets = Catch(call)["pets"].AsBonArray();
  for (int i = 0; i < pets.Count(); ++i) {
    BonDocument pet = pets[i].AsBonDocument();
    if (pet.GetInt("Id") != id) continue;
    pets.RemoveAt(i);
    return pet;
  }
  throw Refusal(1, "它已经走了");
}

// A new species joins at the level that it was met at.
BonDocument Join(Call& call, const BonDocument& wild) {
  BonDocument won = WinPet(call, wild.GetInt("pId"));
  if (won.GetInt("isNew") != 0) return won;
  BonDocument pet = call.me["mypets"][won["mypId"].AsString()].AsBonDocument();
  for (BonDocument record : {pet, won}) record.Set("pLevel", wild["pLevel"]);
  return won;
}

ROUTE([](Call& call, const UL_villagecp_catch2_catch& asked) {
  BonDocument pet = TakeFound(call, asked.Id);
  bool withBall = asked.isBall != 0, isLesson = Private(call.me).GetInt(kIsLesson) != 0;
  if (withBall) UseBall(call);
  if (isLesson || Succeeds(pet, withBall)) call.reply.Set("newPets", BonArray{Join(call, pet)});
})

// Throws a ball at those that the player asked for, as long as he has any.
void QuickCatch(Call& call, const UL_villagecp_catch2_fastcatch& asked, BonDocument pet) {
  constexpr int kExperience = 2;
  bool isStrong = pet.GetInt("pLevel") * 3 >= call.me.GetInt("level");
  bool isWanted = (asked.catchNew && !Owns(call.me, pet.GetInt("pId"))) || (asked.catchLevel && isStrong);
  bool withBall = isWanted && call.me.GetInt("monBallNum") > 0;
  if (withBall) UseBall(call);
  pet.Set("useBall", withBall ? 1 : 0);
  if (!Succeeds(pet, withBall)) return;
  Join(call, pet);
  GainExperience(call, kExperience);
  pet.Set("catched", 1);
  pet.Set("exp", kExperience);
}

// The finds are sent once; none of them waits for the radar.
ROUTE([](Call& call, const UL_villagecp_catch2_fastcatch& asked) {
  BonDocument found = Catch(call);
  found.Set("pets", BonArray());
  for (int i = 0; i < asked.times; ++i) Search(call, i);
  for (const BonValue& pet : found["pets"].AsBonArray()) QuickCatch(call, asked, pet.AsBonDocument());
  call.reply.Set("myCatch", CopyOf(found));
  found.Set("pets", BonArray());
})

// --- the radar ---

ROUTE([](Call& call, const UL_villagecp_catch2_radaruplevel&) {
  BonDocument next = RuleOf(call, RadarLevel(call) + 1);
  Need(!next.IsNone(), "雷达已经满级");
  Need(call.me.GetInt("level") >= next.GetInt("userLevel"), "等级不够");
  Pay(call, {.diamonds = next.GetInt("FBPrice")});
  call.me.Set("radarLevel", next["radarLevel"]);
})

ROUTE([](Call& call, const UL_villagecp_catch2_clearcd& asked) {
  BonDocument found = Catch(call);
  int left = std::max(0, found.GetInt("cdEndTime") - Now());
  if (asked.stuffId != 0) {
    Need(asked.stuffId == Stuff_冷却券, "这个不能用");
    GainStuff(call.me, asked.stuffId, -1);
    call.clientBooks = {"myGiftStuff"};
  } else if (asked.isFree) {
    Need(left <= call.world.Tables().GetInt("freeCDTime"), "还不能免费清除");
  } else {
    Pay(call, {.diamonds = HurryPrice(call.world, "radar", left, false)});
  }
  found.Set("cdEndTime", Now());
  found.Set("cdIsRed", 0);
})

}  // namespace
}  // namespace server
