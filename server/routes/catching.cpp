// The radar and catching wild pets.
#include <random>

#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

int Random(int below) {
  static std::mt19937 generator{std::random_device{}()};
  return below > 0 ? int(generator() % uint32_t(below)) : 0;
}

const BonDocument Rule(const Request& ask) {
  return ask.world.Tables()["PetCatch"].AsBonDocument();
}

// Wild ones that a player of that level meets.
std::vector<BonDocument> Wild(const Request& ask) {
  constexpr int kWild = 1;
  std::vector<BonDocument> species;
  for (const BonValue& row : ask.world.Tables()["pet"].AsBonArray()) {
    if (row["takeType"].AsInt() == kWild && row["rare"].AsInt() <= 2 + ask.player.GetInt("level") / 8)
      species.push_back(row.AsBonDocument());
  }
  return species;
}

BonDocument Catch(Request& ask) {
  BonDocument found = ask.player.EnsureBonDocument("myCatch");
  if (!found.Contains("allpets")) {
    found.Set("cdEndTime", 0);
    found.Set("pets", BonArray());
    found.Set("actAllPets", BonArray());
  }
  std::string all;
  for (const BonDocument& row : Wild(ask)) all += Concat(all.empty() ? "" : ",", row.GetInt("pId"));
  found.Set("allpets", all);
  return found;
}

// What the player has by now.
BonDocument Counts(Request& ask) {
  BonDocument user = Purse(ask.player);
  for (const char* count : {"monBallNum", "radarLevel"}) user.Set(count, ask.player[count]);
  return user;
}

BonDocument Reply(Request& ask) {
  return {{"myCatch", Catch(ask)}, {"user", Counts(ask)}};
}

void Rest(Request& ask) {
  BonDocument found = Catch(ask), rule = Rule(ask);
  int left = std::max(0, found.GetInt("cdEndTime") - Now());
  if (left > rule.GetInt("TimeMax")) throw Refusal(1, "雷达还在休息");
  found.Set("cdEndTime", Now() + left + rule.GetInt("Time"));
  found.Set("cdIsRed", left + rule.GetInt("Time") > rule.GetInt("TimeMax") ? 1 : 0);
}

int RadarLevel(const Request& ask) {
  return std::max(1, ask.player.GetInt("radarLevel"));
}

BonDocument RuleOf(const Request& ask, int level) {
  for (const BonValue& rule : Rule(ask)["radarRule"].AsBonArray()) {
    if (rule["radarLevel"].AsInt() == level) return rule.AsBonDocument();
  }
  return nullptr;
}

// `easy`: a lesson, in which nothing gets away.
void Search(Request& ask, int times, bool easy) {
  Rest(ask);
  BonDocument rule = RuleOf(ask, RadarLevel(ask));
  int least = rule.GetInt("pNumMin"), count = least + Random(rule.GetInt("pNumMax") - least + 1);
  std::vector<BonDocument> wild = Wild(ask);
  BonArray pets = Catch(ask)["pets"].AsBonArray();
  for (int i = 0; i < count; ++i) {
    const BonDocument& species = wild[size_t(Random(int(wild.size())))];
    int rate = std::max(8, 88 - species.GetInt("rare") * 14 - Random(16));
    pets.Add(BonDocument{{"Id", World::NextId(ask.player, "wild")},
                         {"pId", species["pId"]},
                         {"pLevel", 1 + Random(1 + ask.player.GetInt("level") / 3)},
                         {"catchRate", easy ? 100 : rate},
                         {"angle", (i * 36000 / count + Random(5000)) % 36000},
                         {"useBall", 0},
                         {"catched", 0},
                         {"exp", 0},
                         {"times", times}});
  }
}

bool Succeeds(const BonDocument& pet, bool withBall) {
  constexpr int kBall = 30;
  return Random(100) < pet.GetInt("catchRate") + (withBall ? kBall : 0);
}

void UseBall(Request& ask) {
  if (ask.player.GetInt("monBallNum") < 1) throw Refusal(1, "没有精灵球了");
  ask.player.Set("monBallNum", ask.player.GetInt("monBallNum") - 1);
}

ROUTE(catch_getInfo, "gs", "villagecp/catch2/getInfo", Reply)

ROUTE(catch_search, "gs", "villagecp/catch2/search", [](Request& ask) {
  Catch(ask).Set("pets", BonArray());
  Search(ask, 0, ask.p.GetInt("mId") != 0);
  return Reply(ask);
})

ROUTE(catch_abandonAll, "gs", "villagecp/catch2/abandonAll", [](Request& ask) {
  Catch(ask).Set("pets", BonArray());
  return BonDocument();
})

ROUTE(catch_catch, "gs", "villagecp/catch2/catch", [](Request& ask) {
  BonArray pets = Catch(ask)["pets"].AsBonArray();
  for (int i = 0; i < pets.Count(); ++i) {
    BonDocument pet = pets[i].AsBonDocument();
    if (pet.GetInt("Id") != ask.p.GetInt("Id")) continue;
    bool withBall = ask.p.GetInt("isBall") != 0;
    if (withBall) UseBall(ask);
    pets.RemoveAt(i);
    BonDocument reply{{"user", Counts(ask)}};
    if (!Succeeds(pet, withBall)) return reply;
    reply.Set("newPets", BonArray{GainPet(ask, pet.GetInt("pId"))});
    reply.Set("mypets", ask.player["mypets"]);
    return reply;
  }
  throw Refusal(1, "它已经走了");
})

ROUTE(catch_fastcatch, "gs", "villagecp/catch2/fastcatch", [](Request& ask) {
  constexpr int kExperience = 2;
  BonDocument found = Catch(ask);
  found.Set("pets", BonArray());
  for (int i = 0; i < ask.p.GetInt("times"); ++i) Search(ask, i, false);
  int experience = 0;
  for (const BonValue& each : found["pets"].AsBonArray()) {
    BonDocument pet = each.AsBonDocument();
    bool isNew = true;
    for (const BonElement& owned : ask.player["mypets"].AsBonDocument())
      isNew &= owned.value["pId"].AsInt() != pet.GetInt("pId");
    bool isStrong = pet.GetInt("pLevel") * 3 >= ask.player.GetInt("level");
    bool wanted = (ask.p.GetInt("catchNew") && isNew) || (ask.p.GetInt("catchLevel") && isStrong);
    bool withBall = wanted && ask.player.GetInt("monBallNum") > 0;
    if (withBall) UseBall(ask);
    pet.Set("useBall", withBall ? 1 : 0);
    if (!Succeeds(pet, withBall)) continue;
    GainPet(ask, pet.GetInt("pId"));
    pet.Set("catched", 1);
    pet.Set("exp", kExperience);
    experience += kExperience;
  }
  GainExperience(ask, experience);
  BonDocument reply = Reply(ask);
  reply.Set("mypets", ask.player["mypets"]);
  if (experience > 0) reply["user"].AsBonDocument().Set("expDelta", experience);
  return reply;
})

ROUTE(catch_radaruplevel, "gs", "villagecp/catch2/radaruplevel", [](Request& ask) {
  BonDocument next = RuleOf(ask, RadarLevel(ask) + 1);
  if (next.IsNone()) throw Refusal(1, "雷达已经满级");
  if (ask.player.GetInt("level") < next.GetInt("userLevel")) throw Refusal(1, "等级不够");
  Pay(ask, {.diamonds = next.GetInt("FBPrice")});
  ask.player.Set("radarLevel", next["radarLevel"]);
  return BonDocument{{"user", Counts(ask)}};
})

ROUTE(catch_clearcd, "gs", "villagecp/catch2/clearcd", [](Request& ask) {
  BonDocument found = Catch(ask);
  int left = std::max(0, found.GetInt("cdEndTime") - Now());
  if (int coupon = ask.p.GetInt("stuffId"))
    GainStuff(ask.player, coupon, -1);
  else if (!ask.p["isFree"].AsBoolean())
    Pay(ask, {.diamonds = HurryPrice(ask.world, "radar", left, false)});
  else if (left > ask.world.Tables().GetInt("freeCDTime"))
    throw Refusal(1, "还不能免费清除");
  found.Set("cdEndTime", Now());
  found.Set("cdIsRed", 0);
  return Reply(ask);
})

}  // namespace
}  // namespace server
