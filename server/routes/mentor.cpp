// Masters and disciples. One relation is kept with both of them; neighbours say yes, and do their part of
// each day.
#include <algorithm>

#include "server/draws.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

// A relation between master and disciple is stored twice, under the same id in the "ships" of each
// player. Bind creates both copies, Both changes a field and renews the partner's copy, and Part
// removes the two. A lesson takes two steps a day: Teach stamps cgStartDateline, then Learn stamps
// cgSuccDateline, each compared with the start of today. Neighbours accept requests at once, and
// LetNeighboursWork does their step of the lesson, while other players get a message and answer
// through the agree routes.
enum Status { kCurrent = 1, kGraduated };
// Only current disciples take up a place, so one who graduates makes room for another.
constexpr int kPlaces = 3;

BonValue Rule(Call& call) {
  return call.world.Tables()["Mentor"];
}

BonDocument Ships(BonDocument player) {
  return Social(player).EnsureBonDocument("ships");
}

BonDocument ShipOf(Call& call, int id) {
  // The id is looked up among the caller's own relations, so he cannot reach those of others.
  BonDocument ship = Ships(call.me)[Concat(id)].AsBonDocument();
  if (ship.IsNone()) throw Refusal(1, "这段师徒关系已经结束了");
  return ship;
}

BonDocument Partner(Call& call, const BonDocument& ship) {
  return PlayerBy(call.world, ship.GetInt(ship.GetInt("uIdM") == call.uId() ? "uIdA" : "uIdM"));
}

// The other one's copy of it.
void Both(Call& call, BonDocument ship, const char* field, int value) {
  ship.Set(field, value);
  // The partner's whole copy is replaced, not just this field. Whatever was set on the caller's
  // ship before goes along, and Learn relies on that for closeness.
  Ships(Partner(call, ship)).Set(ship["id"].AsString(), CopyOf(ship));
}

int Count(BonDocument player, const char* side, int status) {
  int count = 0;
  // The side says in which role the player is counted: "uIdM" counts his disciples, "uIdA" his
  // masters.
  for (const BonElement& ship : Ships(player)) {
    count += ship.value[side].AsInt() == player.GetInt("uId") && ship.value["status"].AsInt() == status;
  }
  return count;
}

void Bind(Call& call, BonDocument master, BonDocument disciple) {
  // The limits are checked here, so they hold on every path to a new relation: a disciple has one
  // current master, a master three current disciples.
  if (Count(disciple, "uIdA", kCurrent) > 0) throw Refusal(1, "已经有师父了");
  if (Count(master, "uIdM", kCurrent) >= kPlaces) throw Refusal(1, "徒弟已经满了");
  // The larger player id leads and the caller's counter follows: players 12 and 57 with counter 3
  // get 57 * 100 + 3 = 5703.
  int id = std::max(master.GetInt("uId"), disciple.GetInt("uId")) * 100 + World::NextId(call.me, "ship");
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
  // The disciple gets a copy of his own, so later changes must reach both sides, as Both sees to.
  Ships(disciple).Set(Concat(id), CopyOf(ship));
}

// Neighbours teach and learn without being asked.
void LetNeighboursWork(Call& call) {
  int today = call.world.StartOfToday();
  for (const BonElement& element : Ships(call.me)) {
    BonDocument ship = element.value.AsBonDocument();
    if (ship.GetInt("status") != kCurrent || !IsNeighbour(Partner(call, ship))) continue;
    // Taught means that today's lesson has been given. If the caller is the disciple, his
    // neighbour gives it now; if he is the master and has given it, the neighbour takes it and
    // closeness rises by one, up to 10. Only the caller's copy changes here, and the next call of
    // Both carries it over.
    bool isMaster = ship.GetInt("uIdM") == call.uId(), isTaught = ship.GetInt("cgStartDateline") >= today;
    if (!isMaster && !isTaught) ship.Set("cgStartDateline", Now());
    if (isMaster && isTaught && ship.GetInt("cgSuccDateline") < today) {
      ship.Set("cgSuccDateline", Now());
      ship.Set("closeness", std::min(10, ship.GetInt("closeness") + 1));
    }
  }
}

// --- finding each other ---

std::vector<int> OfLevel(Call& call, int from, int to) {
  std::vector<int> found;
  for (int uId : call.world.Players()) {
    int level = call.world.Player(uId).GetInt("level");
    if (uId != call.uId() && level >= from && level <= to) found.push_back(uId);
  }
  return found;
}

BonDocument FindMasters(Call& call) {
  constexpr size_t kMost = 6;
  std::vector<int> all = OfLevel(call, Rule(call)["MLv"].AsInt(), 1000);
  // The start of the list moves on by one each minute, so that more than the first six get shown.
  // With 10 candidates in minute 27 it starts at index 7 and shows 7, 8, 9, 0, 1, 2. The max
  // avoids a division by zero when nobody qualifies.
  std::rotate(all.begin(), all.begin() + size_t(Now() / 60) % std::max<size_t>(1, all.size()), all.end());
  all.resize(std::min(all.size(), kMost));
  return {{"Master", Bases(call.world, all)}};
}

// A request that neighbours grant at once, and players find among their messages.
BonDocument Ask(Call& call, const BonDocument& other, bool asMaster) {
  if (IsNeighbour(other)) {
    asMaster ? Bind(call, call.me, other) : Bind(call, other, call.me);
    return Relations(call, call.me);
  }
  constexpr int kWantsMaster = 2, kWantsDisciple = 3;
  // The caller is entered in the role he would take, under the same names that agreeAsA and
  // agreeAsM read from the answer.
  BonDocument param{{asMaster ? "uIdM" : "uIdA", call.me["uId"]},
                    {asMaster ? "sIdM" : "sIdA", call.me["serverId"]}};
  String name = call.me.GetString("uName");
  Tell(other, Concat(name, asMaster ? "想收你为徒。" : "想拜你为师。"),
       asMaster ? kWantsDisciple : kWantsMaster, param);
  return BonDocument();
}

BonDocument FindDisciple(Call& call) {
  constexpr int kLuck = 3;
  std::vector<int> all = OfLevel(call, Rule(call)["ALv"][0].AsInt(), Rule(call)["ALv"][1].AsInt());
  // Those who have a master are dropped beforehand, because Bind would refuse them.
  std::erase_if(all, [&](int uId) {
    BonDocument other = call.world.Player(uId);
    return !IsNeighbour(other) || Count(other, "uIdA", kCurrent) > 0;
  });
  bool isFull = Count(call.me, "uIdM", kCurrent) >= kPlaces;
  // A full house, no candidates and bad luck all give the same empty answer, not a refusal.
  // Otherwise the search succeeds one time in three.
  if (isFull || all.empty() || Random::Below(kLuck) != 0) return BonDocument();
  Bind(call, call.me, call.world.Player(Random::Pick(all)));
  return Relations(call, call.me);
}

// --- every day ---

BonDocument Teach(Call& call) {
  constexpr int kDone = 1;  // the client's sign of a lesson that counts
  BonDocument ship = ShipOf(call, call.p.GetInt("id"));
  if (ship.GetInt("cgStartDateline") >= call.world.StartOfToday()) return {{"message", "今天已经传过道了"}};
  Both(call, ship, "cgStartDateline", Now());
  Gain(call.me, "usedCGTimes", 1);
  return {{"code", kDone}};
}

BonDocument Learn(Call& call) {
  BonDocument ship = ShipOf(call, call.p.GetInt("id"));
  int today = call.world.StartOfToday(), experience = 20 * call.me.GetInt("level");
  // The disciple can learn only after today's lesson was given, and only once for it.
  if (ship.GetInt("cgStartDateline") < today || ship.GetInt("cgSuccDateline") >= today)
    throw Refusal(1, "现在不能受道");
  // Set before Both, which copies the whole ship; afterwards the partner's copy would miss this
  // point.
  ship.Set("closeness", std::min(10, ship.GetInt("closeness") + 1));
  Both(call, ship, "cgSuccDateline", Now());
  Gain(call.me, "usedCGTimes", 1);
  GainExperience(call, experience);
  BonDocument user = Purse(call.me, experience);
  user.Set("usedCGTimes", call.me["usedCGTimes"]);
  return {{"reward", BonDocument{{"exp", experience}}}, {"myMentorShip", BonArray{ship}}, {"user", user}};
}

// One point for the number of each level that the disciple has reached since.
BonDocument CollectMorality(Call& call) {
  BonDocument ship = ShipOf(call, call.p.GetInt("id"));
  int level = Partner(call, ship).GetInt("level"), last = ship.GetInt("levelLastMM");
  // The first collection counts from the level at the start, later ones from the level last paid
  // for. A disciple who began at 10 and is now 13 brings 11 + 12 + 13 = 36 points, and the next
  // collection starts at 14. Levels above the one set for graduation bring nothing.
  int from = last > 0 ? last : ship.GetInt("levelStart"),
      to = std::min(level, Rule(call)["Chushi"]["Lv"].AsInt());
  int points = 0;
  for (int i = from + 1; i <= to; ++i) points += i;
  if (points < 1) throw Refusal(1, "还没有新的师德");
  ship.Set("levelLastMM", level);
  Gain(call.me, "mentorMorality", points);
  return {{"user", BonDocument{{"deltaMM", points}, {"mentorMorality", call.me["mentorMorality"]}}}};
}

BonDocument Graduate(Call& call) {
  constexpr int kLevel = 60;
  BonDocument ship = ShipOf(call, call.p.GetInt("id"));
  // Only the disciple's side can graduate, and from level 60.
  if (call.me.GetInt("level") < kLevel || ship.GetInt("uIdA") != call.uId()) throw Refusal(1, "还不能出师");
  // The new status must reach both copies: the master's frees a place, and the disciple's lets him
  // take another master.
  Both(call, ship, "status", kGraduated);
  int diamonds = Rule(call)["Chushi"]["rewardA"]["Diamond"].AsInt();
  Gain(call.me, "FBMoney", diamonds);
  return {{"reward", BonDocument{{"Diamond", diamonds}}}, {"myMentorShip", BonArray{ship}}};
}

BonDocument Part(Call& call) {
  BonDocument ship = ShipOf(call, call.p.GetInt("id"));
  String key = ship["id"].AsString();
  // Both copies have to go, or the partner would keep a relation that ShipOf still finds for him.
  Ships(Partner(call, ship)).Remove(key.view());
  Ships(call.me).Remove(key.view());
  return BonDocument();
}

ROUTE_BY_NAME(searchMaster, "gs", "villagecp/mentor/searchMaster", FindMasters)
ROUTE_BY_NAME(zhaotuFast, "gs", "villagecp/mentor/zhaotuFast", FindDisciple)
ROUTE_BY_NAME(chuangong, "gs", "villagecp/mentor/chuangong", Teach)
ROUTE_BY_NAME(acceptChuangong, "gs", "villagecp/mentor/acceptChuangong", Learn)
ROUTE_BY_NAME(getMM, "gs", "villagecp/mentor/getMM", CollectMorality)
ROUTE_BY_NAME(chushi, "gs", "villagecp/mentor/chushi", Graduate)
ROUTE_BY_NAME(disengage, "gs", "villagecp/mentor/disengage", Part)

ROUTE_BY_NAME(getMyMentorShip, "gs", "villagecp/mentor/getMyMentorShip", [](Call& call) {
  LetNeighboursWork(call);
  return Relations(call, call.me);
})

ROUTE_BY_NAME(getUserMentorShip, "gs", "villagecp/mentor/getUserMentorShip",
              [](Call& call) { return Relations(call, PlayerBy(call.world, call.p.GetInt("uidF"))); })

ROUTE_BY_NAME(baishi, "gs", "villagecp/mentor/baishi",
              [](Call& call) { return Ask(call, PlayerBy(call.world, call.p.GetInt("uIdM")), false); })

ROUTE_BY_NAME(applyAsM, "gs", "villagecp/mentor/applyAsM",
              [](Call& call) { return Ask(call, PlayerBy(call.world, call.p.GetInt("uIdA")), true); })

ROUTE_BY_NAME(agreeAsA, "gs", "villagecp/mentor/agreeAsA", [](Call& call) {
  // Bind checks the limits again at this point, since either side may have entered another
  // relation since the request.
  Bind(call, PlayerBy(call.world, call.p.GetInt("uIdM")), call.me);
  return Relations(call, call.me);
})

ROUTE_BY_NAME(agreeAsM, "gs", "villagecp/mentor/agreeAsM", [](Call& call) {
  Bind(call, call.me, PlayerBy(call.world, call.p.GetInt("uIdA")));
  return Relations(call, call.me);
})

}  // namespace

int MasterOf(BonDocument player) {
  for (const BonElement& ship : Ships(player)) {
    // Bind allows one current master at a time, so the first match is the answer; 0 means that
    // there is none.
    if (ship.value["uIdA"].AsInt() == player.GetInt("uId") && ship.value["status"].AsInt() == kCurrent)
      return ship.value["uIdM"].AsInt();
  }
  return 0;
}

BonDocument Relations(Call& call, BonDocument player) {
  BonArray ships, users;
  for (const BonElement& element : Ships(player)) {
    ships.Add(element.value);
    // Both sides of each relation are added, so the player himself is among the users too, once
    // for each ship.
    for (const char* side : {"uIdM", "uIdA"})
      users.Add(Base(PlayerBy(call.world, element.value[side].AsInt())));
  }
  return {{"myMentorShip", ships}, {"mentorUsers", users}};
}

}  // namespace server
