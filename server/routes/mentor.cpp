// Masters and disciples. One relation is kept with both of them; neighbours say yes, and do their part of
// each day.
#include <algorithm>

#include "server/social.h"

namespace server {
namespace {

using game::Concat;

enum Status { kCurrent = 1, kGraduated };
constexpr int kDay = 86400, kPlaces = 3;

BonValue Rule(Request& ask) {
  return ask.world.Tables()["Mentor"];
}

BonDocument Ships(BonDocument player) {
  return Social(player).EnsureBonDocument("ships");
}

BonDocument ShipOf(Request& ask, int id) {
  BonDocument ship = Ships(ask.player)[Concat(id)].AsBonDocument();
  if (ship.IsNone()) throw Refusal(1, "这段师徒关系已经结束了");
  return ship;
}

BonDocument Partner(Request& ask, const BonDocument& ship) {
  return PlayerBy(ask.world, ship.GetInt(ship.GetInt("uIdM") == ask.uId() ? "uIdA" : "uIdM"));
}

// The other one's copy of it.
void Both(Request& ask, BonDocument ship, const char* field, int value) {
  ship.Set(field, value);
  Ships(Partner(ask, ship)).Set(ship["id"].AsString(), CopyOf(ship));
}

int Count(BonDocument player, const char* side, int status) {
  int count = 0;
  for (const BonElement& ship : Ships(player)) {
    count += ship.value[side].AsInt() == player.GetInt("uId") && ship.value["status"].AsInt() == status;
  }
  return count;
}

void Bind(Request& ask, BonDocument master, BonDocument disciple) {
  if (Count(disciple, "uIdA", kCurrent) > 0) throw Refusal(1, "已经有师父了");
  if (Count(master, "uIdM", kCurrent) >= kPlaces) throw Refusal(1, "徒弟已经满了");
  int id = std::max(master.GetInt("uId"), disciple.GetInt("uId")) * 100 + World::NextId(ask.player, "ship");
  BonDocument ship{{"id", id},
                   {"uIdM", master["uId"]},
                   {"sIdM", master["serverId"]},
                   {"uIdA", disciple["uId"]},
                   {"sIdA", disciple["serverId"]},
                   {"closeness", 5},
                   {"dateline", Now()},
                   {"levelStart", disciple["level"]},
                   {"levelLastMM", 0},
                   {"status", int(kCurrent)},
                   {"cgStartDateline", 0},
                   {"cgSuccDateline", 0}};
  Ships(master).Set(Concat(id), ship);
  Ships(disciple).Set(Concat(id), CopyOf(ship));
}

// Neighbours teach and learn without being asked.
void LetNeighboursWork(Request& ask) {
  int today = ask.world.StartOfToday();
  for (const BonElement& element : Ships(ask.player)) {
    BonDocument ship = element.value.AsBonDocument();
    if (ship.GetInt("status") != kCurrent || !IsNeighbour(Partner(ask, ship))) continue;
    bool isMaster = ship.GetInt("uIdM") == ask.uId(), isTaught = ship.GetInt("cgStartDateline") >= today;
    if (!isMaster && !isTaught) ship.Set("cgStartDateline", Now());
    if (isMaster && isTaught && ship.GetInt("cgSuccDateline") < today) {
      ship.Set("cgSuccDateline", Now());
      ship.Set("closeness", std::min(10, ship.GetInt("closeness") + 1));
    }
  }
}

BonDocument Relations(Request& ask, BonDocument player) {
  BonArray ships, users;
  for (const BonElement& element : Ships(player)) {
    ships.Add(element.value);
    for (const char* side : {"uIdM", "uIdA"})
      users.Add(Base(PlayerBy(ask.world, element.value[side].AsInt())));
  }
  return {{"myMentorShip", ships}, {"mentorUsers", users}};
}

// --- finding each other ---

std::vector<int> OfLevel(Request& ask, int from, int to) {
  std::vector<int> found;
  for (int uId : ask.world.Players()) {
    int level = ask.world.Player(uId).GetInt("level");
    if (uId != ask.uId() && level >= from && level <= to) found.push_back(uId);
  }
  return found;
}

BonDocument FindMasters(Request& ask) {
  constexpr size_t kMost = 6;
  std::vector<int> all = OfLevel(ask, Rule(ask)["MLv"].AsInt(), 1000);
  std::rotate(all.begin(), all.begin() + size_t(Now() / 60) % std::max<size_t>(1, all.size()), all.end());
  all.resize(std::min(all.size(), kMost));
  return {{"Master", Bases(ask.world, all)}};
}

// A request that neighbours grant at once, and players find among their messages.
BonDocument Ask(Request& ask, const BonDocument& other, bool asMaster) {
  if (IsNeighbour(other)) {
    asMaster ? Bind(ask, ask.player, other) : Bind(ask, other, ask.player);
    return Relations(ask, ask.player);
  }
  constexpr int kWantsMaster = 2, kWantsDisciple = 3;
  BonDocument param{{asMaster ? "uIdM" : "uIdA", ask.player["uId"]},
                    {asMaster ? "sIdM" : "sIdA", ask.player["serverId"]}};
  String name = ask.player.GetString("uName");
  Tell(other, Concat(name, asMaster ? "想收你为徒。" : "想拜你为师。"),
       asMaster ? kWantsDisciple : kWantsMaster, param);
  return BonDocument();
}

BonDocument FindDisciple(Request& ask) {
  constexpr int kLuck = 3;
  std::vector<int> all = OfLevel(ask, Rule(ask)["ALv"][0].AsInt(), Rule(ask)["ALv"][1].AsInt());
  std::erase_if(all, [&](int uId) {
    BonDocument other = ask.world.Player(uId);
    return !IsNeighbour(other) || Count(other, "uIdA", kCurrent) > 0;
  });
  bool isFull = Count(ask.player, "uIdM", kCurrent) >= kPlaces;
  if (isFull || all.empty() || std::rand() % kLuck != 0) return BonDocument();
  Bind(ask, ask.player, ask.world.Player(all[size_t(std::rand()) % all.size()]));
  return Relations(ask, ask.player);
}

// --- every day ---

BonDocument Teach(Request& ask) {
  constexpr int kDone = 1;  // the client's sign of a lesson that counts
  BonDocument ship = ShipOf(ask, ask.p.GetInt("id"));
  if (ship.GetInt("cgStartDateline") >= ask.world.StartOfToday()) return {{"message", "今天已经传过道了"}};
  Both(ask, ship, "cgStartDateline", Now());
  Gain(ask.player, "usedCGTimes", 1);
  return {{"code", kDone}};
}

BonDocument Learn(Request& ask) {
  BonDocument ship = ShipOf(ask, ask.p.GetInt("id"));
  int today = ask.world.StartOfToday(), experience = 20 * ask.player.GetInt("level");
  if (ship.GetInt("cgStartDateline") < today || ship.GetInt("cgSuccDateline") >= today)
    throw Refusal(1, "现在不能受道");
  ship.Set("closeness", std::min(10, ship.GetInt("closeness") + 1));
  Both(ask, ship, "cgSuccDateline", Now());
  Gain(ask.player, "usedCGTimes", 1);
  GainExperience(ask, experience);
  BonDocument user = Purse(ask.player, experience);
  user.Set("usedCGTimes", ask.player["usedCGTimes"]);
  return {{"reward", BonDocument{{"exp", experience}}}, {"myMentorShip", BonArray{ship}}, {"user", user}};
}

// One point for the number of each level that the disciple has reached since.
BonDocument CollectMorality(Request& ask) {
  BonDocument ship = ShipOf(ask, ask.p.GetInt("id"));
  int level = Partner(ask, ship).GetInt("level"), last = ship.GetInt("levelLastMM");
  int from = last > 0 ? last : ship.GetInt("levelStart"),
      to = std::min(level, Rule(ask)["Chushi"]["Lv"].AsInt());
  int points = 0;
  for (int i = from + 1; i <= to; ++i) points += i;
  if (points < 1) throw Refusal(1, "还没有新的师德");
  ship.Set("levelLastMM", level);
  Gain(ask.player, "mentorMorality", points);
  return {{"user", BonDocument{{"deltaMM", points}, {"mentorMorality", ask.player["mentorMorality"]}}}};
}

BonDocument Graduate(Request& ask) {
  constexpr int kLevel = 60;
  BonDocument ship = ShipOf(ask, ask.p.GetInt("id"));
  if (ask.player.GetInt("level") < kLevel || ship.GetInt("uIdA") != ask.uId()) throw Refusal(1, "还不能出师");
  Both(ask, ship, "status", kGraduated);
  int diamonds = Rule(ask)["Chushi"]["rewardA"]["Diamond"].AsInt();
  Gain(ask.player, "FBMoney", diamonds);
  return {{"reward", BonDocument{{"Diamond", diamonds}}}, {"myMentorShip", BonArray{ship}}};
}

BonDocument Part(Request& ask) {
  BonDocument ship = ShipOf(ask, ask.p.GetInt("id"));
  String key = ship["id"].AsString();
  Ships(Partner(ask, ship)).Remove(key.view());
  Ships(ask.player).Remove(key.view());
  return BonDocument();
}

ROUTE(searchMaster, "gs", "villagecp/mentor/searchMaster", FindMasters)
ROUTE(zhaotuFast, "gs", "villagecp/mentor/zhaotuFast", FindDisciple)
ROUTE(chuangong, "gs", "villagecp/mentor/chuangong", Teach)
ROUTE(acceptChuangong, "gs", "villagecp/mentor/acceptChuangong", Learn)
ROUTE(getMM, "gs", "villagecp/mentor/getMM", CollectMorality)
ROUTE(chushi, "gs", "villagecp/mentor/chushi", Graduate)
ROUTE(disengage, "gs", "villagecp/mentor/disengage", Part)

ROUTE(getMyMentorShip, "gs", "villagecp/mentor/getMyMentorShip", [](Request& ask) {
  LetNeighboursWork(ask);
  return Relations(ask, ask.player);
})

ROUTE(getUserMentorShip, "gs", "villagecp/mentor/getUserMentorShip",
      [](Request& ask) { return Relations(ask, PlayerBy(ask.world, ask.p.GetInt("uidF"))); })

ROUTE(baishi, "gs", "villagecp/mentor/baishi",
      [](Request& ask) { return Ask(ask, PlayerBy(ask.world, ask.p.GetInt("uIdM")), false); })

ROUTE(applyAsM, "gs", "villagecp/mentor/applyAsM",
      [](Request& ask) { return Ask(ask, PlayerBy(ask.world, ask.p.GetInt("uIdA")), true); })

ROUTE(agreeAsA, "gs", "villagecp/mentor/agreeAsA", [](Request& ask) {
  Bind(ask, PlayerBy(ask.world, ask.p.GetInt("uIdM")), ask.player);
  return Relations(ask, ask.player);
})

ROUTE(agreeAsM, "gs", "villagecp/mentor/agreeAsM", [](Request& ask) {
  Bind(ask, ask.player, PlayerBy(ask.world, ask.p.GetInt("uIdA")));
  return Relations(ask, ask.player);
})

}  // namespace
}  // namespace server
