// The radar and catching wild pets.

#include "server/draws.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

const BonDocument Rule(const Call& call) {
  return call.world.Tables()["PetCatch"].AsBonDocument();
}

// Wild ones that a player of that level meets.
std::vector<BonDocument> Wild(const Call& call) {
  constexpr int kWild = 1;
  std::vector<BonDocument> species;
  for (const BonValue& row : call.world.Tables()["pet"].AsBonArray()) {
    // Rarity opens up by one for eight levels: up to 2 below level 8, up to 3 from level 8, up to
    // 5 from level 24.
    if (row["takeType"].AsInt() == kWild && row["rare"].AsInt() <= 2 + call.me.GetInt("level") / 8)
      species.push_back(row.AsBonDocument());
  }
  return species;
}

// Gives the player's radar record, with its fields filled in at first use; allpets tells whether
// that has happened. The list in allpets is made anew at each call, because the species on offer
// grow with the player's level.
BonDocument Catch(Call& call) {
  BonDocument found = call.me.EnsureBonDocument("myCatch");
  if (!found.Contains("allpets")) {
    found.Set("cdEndTime", 0);
    found.Set("pets", BonArray());
    found.Set("actAllPets", BonArray());
  }
  std::string all;
  for (const BonDocument& row : Wild(call)) all += Concat(all.empty() ? "" : ",", row.GetInt("pId"));
  found.Set("allpets", all);
  return found;
}

// What the player has by now.
BonDocument Counts(Call& call) {
  BonDocument user = Purse(call.me);
  for (const char* count : {"monBallNum", "radarLevel"}) user.Set(count, call.me[count]);
  return user;
}

BonDocument Reply(Call& call) {
  return {{"myCatch", Catch(call)}, {"user", Counts(call)}};
}

// A search adds Time to what is left of the rest, and may start while no more than TimeMax is
// left. With a TimeMax of 600 and a Time of 300, a search at 600 left is allowed and leads to 900.
// cdIsRed then tells the client that the next one would be refused.
void Rest(Call& call) {
  BonDocument found = Catch(call), rule = Rule(call);
  int left = std::max(0, found.GetInt("cdEndTime") - Now());
  if (left > rule.GetInt("TimeMax")) throw Refusal(1, "雷达还在休息");
  found.Set("cdEndTime", Now() + left + rule.GetInt("Time"));
  found.Set("cdIsRed", left + rule.GetInt("Time") > rule.GetInt("TimeMax") ? 1 : 0);
}

int RadarLevel(const Call& call) {
  // A player who has no radar level yet counts as level 1.
  return std::max(1, call.me.GetInt("radarLevel"));
}

BonDocument RuleOf(const Call& call, int level) {
  for (const BonValue& rule : Rule(call)["radarRule"].AsBonArray()) {
    if (rule["radarLevel"].AsInt() == level) return rule.AsBonDocument();
  }
  // No rule for the level; the upgrade route takes this as the end of the levels.
  return nullptr;
}

// `easy`: a lesson, in which nothing gets away.
void Search(Call& call, int times, bool easy) {
  // Comes first, so that a resting radar refuses before any pets are added.
  Rest(call);
  BonDocument rule = RuleOf(call, RadarLevel(call));
  // The 1 makes the upper end possible: from 4 to 7 it is 4 plus a number below 4.
  int least = rule.GetInt("pNumMin"), count = least + Random::Below(rule.GetInt("pNumMax") - least + 1);
  std::vector<BonDocument> wild = Wild(call);
  BonArray pets = Catch(call)["pets"].AsBonArray();
  for (int i = 0; i < count; ++i) {
    const BonDocument& species = Random::Pick(wild);
    // Rarity 1 gives 59 to 74. At rarity 5 the sum could fall to 3, so 8 is the floor.
    int rate = std::max(8, 88 - species.GetInt("rare") * 14 - Random::Below(16));
    // The angles share a circle of 36000 evenly and then shift by a random part: of four pets, the
    // second lies between 9000 and 13999. The remainder brings those past the end round to the
    // start.
    pets.Add(BonDocument{{"Id", World::NextId(call.me, "wild")},
                         {"pId", species["pId"]},
                         {"pLevel", 1 + Random::Below(1 + call.me.GetInt("level") / 3)},
                         {"catchRate", easy ? 100 : rate},
                         {"angle", (i * 36000 / count + Random::Below(5000)) % 36000},
                         {"useBall", 0},
                         {"catched", 0},
                         {"exp", 0},
                         {"times", times}});
  }
}

bool Succeeds(const BonDocument& pet, bool withBall) {
  constexpr int kBall = 30;
  return Chance(pet.GetInt("catchRate") + (withBall ? kBall : 0));
}

void UseBall(Call& call) {
  if (call.me.GetInt("monBallNum") < 1) throw Refusal(1, "没有精灵球了");
  call.me.Set("monBallNum", call.me.GetInt("monBallNum") - 1);
}

ROUTE_BY_NAME(catch_getInfo, "gs", "villagecp/catch2/getInfo", Reply)

ROUTE_BY_NAME(catch_search, "gs", "villagecp/catch2/search", [](Call& call) {
  // Search only adds to the list, so what an earlier search left is dropped here.
  Catch(call).Set("pets", BonArray());
  Search(call, 0, call.p.GetInt("mId") != 0);
  return Reply(call);
})

ROUTE_BY_NAME(catch_abandonAll, "gs", "villagecp/catch2/abandonAll", [](Call& call) {
  Catch(call).Set("pets", BonArray());
  return BonDocument();
})

ROUTE_BY_NAME(catch_catch, "gs", "villagecp/catch2/catch", [](Call& call) {
  BonArray pets = Catch(call)["pets"].AsBonArray();
  for (int i = 0; i < pets.Count(); ++i) {
    BonDocument pet = pets[i].AsBonDocument();
    if (pet.GetInt("Id") != call.p.GetInt("Id")) continue;
    bool withBall = call.p.GetInt("isBall") != 0;
    if (withBall) UseBall(call);
    // Removed before the outcome is known, so there is one try for each pet, and a failed one
    // loses it.
    pets.RemoveAt(i);
    // Read after the ball is spent, so that the client sees the new count.
    BonDocument reply{{"user", Counts(call)}};
    if (!Succeeds(pet, withBall)) return reply;
    reply.Set("newPets", BonArray{GainPet(call, pet.GetInt("pId"))});
    reply.Set("mypets", call.me["mypets"]);
    return reply;
  }
  throw Refusal(1, "它已经走了");
})

ROUTE_BY_NAME(catch_fastcatch, "gs", "villagecp/catch2/fastcatch", [](Call& call) {
  constexpr int kExperience = 2;
  BonDocument found = Catch(call);
  found.Set("pets", BonArray());
  // The rounds gather in one list, and times notes which round a pet came from. Rest runs in each
  // round, so a round that starts with more than TimeMax left refuses the request.
  for (int i = 0; i < call.p.GetInt("times"); ++i) Search(call, i, false);
  int experience = 0;
  for (const BonValue& each : found["pets"].AsBonArray()) {
    BonDocument pet = each.AsBonDocument();
    bool isNew = true;
    // The player's pets are read again for each wild one, after the gains that came before it.
    for (const BonElement& owned : call.me["mypets"].AsBonDocument())
      isNew &= owned.value["pId"].AsInt() != pet.GetInt("pId");
    // For a player of level 30, a wild pet of level 10 or more is strong.
    bool isStrong = pet.GetInt("pLevel") * 3 >= call.me.GetInt("level");
    bool wanted = (call.p.GetInt("catchNew") && isNew) || (call.p.GetInt("catchLevel") && isStrong);
    // Balls go only to pets that the player asked for, and when they run out the rest are tried
    // without. The check here keeps UseBall from refusing in the middle of the run.
    bool withBall = wanted && call.me.GetInt("monBallNum") > 0;
    if (withBall) UseBall(call);
    pet.Set("useBall", withBall ? 1 : 0);
    // Unlike in the single catch, those that got away stay in the list, with catched still 0, so
    // that the reply shows the whole run.
    if (!Succeeds(pet, withBall)) continue;
    GainPet(call, pet.GetInt("pId"));
    pet.Set("catched", 1);
    pet.Set("exp", kExperience);
    experience += kExperience;
  }
  // Given as one sum before the reply is built, so that its user part is read after the gain.
  GainExperience(call, experience);
  BonDocument reply = Reply(call);
  reply.Set("mypets", call.me["mypets"]);
  if (experience > 0) reply["user"].AsBonDocument().Set("expDelta", experience);
  return reply;
})

ROUTE_BY_NAME(catch_radaruplevel, "gs", "villagecp/catch2/radaruplevel", [](Call& call) {
  BonDocument next = RuleOf(call, RadarLevel(call) + 1);
  if (next.IsNone()) throw Refusal(1, "雷达已经满级");
  if (call.me.GetInt("level") < next.GetInt("userLevel")) throw Refusal(1, "等级不够");
  Pay(call, {.diamonds = next.GetInt("FBPrice")});
  call.me.Set("radarLevel", next["radarLevel"]);
  return BonDocument{{"user", Counts(call)}};
})

ROUTE_BY_NAME(catch_clearcd, "gs", "villagecp/catch2/clearcd", [](Call& call) {
  BonDocument found = Catch(call);
  int left = std::max(0, found.GetInt("cdEndTime") - Now());
  // Three ways to end the rest: a coupon, which GainStuff refuses if the player has none; diamonds
  // for the whole wait, without a free part; or for nothing, once no more than freeCDTime is left.
  if (int coupon = call.p.GetInt("stuffId"))
    GainStuff(call.me, coupon, -1);
  else if (!call.p["isFree"].AsBoolean())
    Pay(call, {.diamonds = HurryPrice(call.world, "radar", left, false)});
  else if (left > call.world.Tables().GetInt("freeCDTime"))
    throw Refusal(1, "还不能免费清除");
  // Rest now finds nothing left, so the next search starts from a wait of 0.
  found.Set("cdEndTime", Now());
  found.Set("cdIsRed", 0);
  return Reply(call);
})

}  // namespace
}  // namespace server
