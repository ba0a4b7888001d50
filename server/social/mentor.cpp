// How masters and disciples find each other, and part.
#include <algorithm>

#include "data/rules/mentors.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/neighbours/newcomers.h"
#include "server/social/mentors.h"

namespace server {

using namespace game;  // its requests

// --- relations ---

BonDocument Ships(BonDocument player) {
  return Social(player).EnsureBonDocument("ships");
}

BonDocument ShipOf(Call& call, int id) {
  BonDocument ship = Ships(call.me)[Concat(id)].AsBonDocument();
  Need(!ship.IsNone(), "这段师徒关系已经结束了");
  return ship;
}

BonDocument Partner(Call& call, const BonDocument& ship) {
  return PlayerBy(call.world, ship.GetInt(ship.GetInt("uIdM") == call.uId() ? "uIdA" : "uIdM"));
}

void Share(Call& call, const BonDocument& ship) {
  Ships(Partner(call, ship)).Set(ship["id"].AsString(), CopyOf(ship));
}

int CountShips(BonDocument player, const char* side, ShipStatus status) {
  int count = 0;
  for (const BonElement& ship : Ships(player)) {
    count += ship.value[side].AsInt() == player.GetInt("uId") && ship.value["status"].AsInt() == status;
  }
  return count;
}

namespace {

// Those who want to be a player's master or disciple, as sets of players.
constexpr const char *kMasters = "masters", *kDisciples = "disciples";
enum Question { kWantsMaster = 2, kWantsDisciple };  // among the system messages

// Takes back the question of `from`, who wanted to be the master or disciple of `to`.
void TakeBackQuestion(int from, BonDocument to, bool asMaster) {
  Drop(to, asMaster ? kMasters : kDisciples, from);
  TakeBack(to, asMaster ? kWantsDisciple : kWantsMaster, asMaster ? "uIdM" : "uIdA", from);
}

// Whoever has a disciple, had one who graduated, or has graduated himself, sees the master's screen for good:
// as a disciple he would find no lessons there. Neighbours see none, and may be both.
bool IsMaster(BonDocument player) {
  int taught = CountShips(player, "uIdM", kCurrent) + CountShips(player, "uIdM", kGraduated);
  return !IsNeighbour(player) && taught + CountShips(player, "uIdA", kGraduated) > 0;
}

void NeedToBeFree(BonDocument master, BonDocument disciple) {
  Need(CountShips(disciple, "uIdA", kCurrent) == 0, "已经有师父了");
  Need(!IsMaster(disciple), "做了师父，就不能再拜师了");
  Need(CountShips(master, "uIdA", kCurrent) == 0, "自己还有师父，不能收徒");
  Need(CountShips(master, "uIdM", kCurrent) < game::MentorshipRules::kDisciples, "徒弟已经满了");
}

// Each number once in the world: neighbours have relations with several players.
int NextShip(const BonDocument& master, const BonDocument& disciple) {
  constexpr int kEach = 10000;
  BonDocument player = master.GetInt("uId") > disciple.GetInt("uId") ? master : disciple;  // no neighbour
  return player.GetInt("uId") * kEach + World::NextId(player, "ship");
}

}  // namespace

void Bind(Call& call, BonDocument master, BonDocument disciple) {
  constexpr int kAcquainted = 5;
  NeedToBeFree(master, disciple);
  int id = NextShip(master, disciple);
  BonDocument ship{{"id", id},
                   {"uIdM", master["uId"]},
                   {"sIdM", master["serverId"]},
                   {"uIdA", disciple["uId"]},
                   {"sIdA", disciple["serverId"]},
                   {"closeness", kAcquainted},
                   {"dateline", Now()},
                   {"levelStart", disciple["level"]},
                   {"levelLastMM", 0},
                   {"status", int(kCurrent)},
                   {"cgStartDateline", 0},
                   {"cgSuccDateline", 0}};
  Ships(master).Set(Concat(id), ship);
  Ships(disciple).Set(Concat(id), CopyOf(ship));
  TakeBackQuestion(disciple.GetInt("uId"), master, false);
  for (BonDocument bound : {master, disciple}) {  // neither will have another master
    for (int uId : Others(bound, kMasters)) TakeBackQuestion(uId, bound, true);
  }
}

BonDocument Told(const Call& call, const BonDocument& ship) {
  int last = ship.GetInt("cgSuccDateline");
  BonDocument told = CopyOf(ship);
  if (last > 0 && call.world.Clock().DaysBetween(last, Now()) == 0)
    told.Set("closeness", ship.GetInt("closeness") - 1);
  return told;
}

BonDocument Relations(Call& call, BonDocument player) {
  BonArray ships, users;
  for (const BonElement& element : Ships(player)) {
    ships.Add(Told(call, element.value.AsBonDocument()));
    for (const char* side : {"uIdM", "uIdA"})
      users.Add(Base(PlayerBy(call.world, element.value[side].AsInt())));
  }
  return {{"myMentorShip", ships}, {"mentorUsers", users}};
}

int MasterOf(BonDocument player) {
  for (const BonElement& ship : Ships(player)) {
    if (ship.value["uIdA"].AsInt() == player.GetInt("uId") && ship.value["status"].AsInt() == kCurrent)
      return ship.value["uIdM"].AsInt();
  }
  return 0;
}

namespace {

// --- applications: neighbours say yes at once, players find them among their messages ---

void Apply(const BonDocument& from, BonDocument to, bool asMaster) {
  Put(to, asMaster ? kMasters : kDisciples, from.GetInt("uId"));
  SendSystemMessage(
      to, Concat(from.GetString("uName"), asMaster ? "想收你为徒。" : "想拜你为师。"),
      asMaster ? kWantsDisciple : kWantsMaster,
      BonDocument{{asMaster ? "uIdM" : "uIdA", from["uId"]}, {asMaster ? "sIdM" : "sIdA", from["serverId"]}});
}

// Devices forget a question after a week. Then it may come again; but neighbours who look for a master leave
// him in peace for a month.
bool IsWaiting(const BonDocument& from, const BonDocument& to, bool asMaster) {
  constexpr int kMonth = 30 * kDay;
  int asked = Social(to)[asMaster ? kMasters : kDisciples][from["uId"].AsString()].AsInt();
  return asked + (IsNeighbour(from) && !asMaster ? kMonth : kWeek) > Now();
}

void Ask(Call& call, int uId, bool asMaster) {
  BonDocument other = PlayerBy(call.world, uId);
  Need(uId != call.uId(), "不能和自己结为师徒");
  if (!IsNeighbour(other)) {
    Need(!IsWaiting(call.me, other, asMaster), "对方还在考虑你的上一次申请");
    asMaster ? NeedToBeFree(call.me, other) : NeedToBeFree(other, call.me);
    return Apply(call.me, other, asMaster);
  }
  asMaster ? Bind(call, call.me, other) : Bind(call, other, call.me);
  call.reply = Relations(call, call.me);
}

void Accept(Call& call, int uId, bool asMaster) {
  const char* applied = asMaster ? kDisciples : kMasters;
  BonDocument other = PlayerBy(call.world, uId);
  Need(Has(call.me, applied, uId), "这个申请已经不在了");
  asMaster ? Bind(call, call.me, other) : Bind(call, other, call.me);
  call.reply = Relations(call, call.me);
}

ROUTE([](Call& call, const UL_villagecp_mentor_baishi& asked) { Ask(call, asked.uIdM, false); })
ROUTE([](Call& call, const UL_villagecp_mentor_applyAsM& asked) { Ask(call, asked.uIdA, true); })
ROUTE([](Call& call, const UL_villagecp_mentor_agreeAsA& asked) { Accept(call, asked.uIdM, false); })
ROUTE([](Call& call, const UL_villagecp_mentor_agreeAsM& asked) { Accept(call, asked.uIdA, true); })

// --- finding ---

std::vector<int> OfLevel(Call& call, int from, int to) {
  std::vector<int> found;
  for (int uId : call.world.Players()) {
    BonDocument player = call.world.Player(uId);
    int level = player.GetInt("level");
    bool isFree = CountShips(player, "uIdA", kCurrent) == 0;
    if (uId != call.uId() && isFree && level >= from && level <= to) found.push_back(uId);
  }
  return found;
}

std::vector<int> YoungNeighbours(Call& call) {
  BonValue levels = MentorRules(call.world)["ALv"];
  int from = levels[0].AsInt(), to = levels[1].AsInt();
  std::vector<int> found = OfLevel(call, from, to);
  std::erase_if(found, [&](int uId) { return !IsNeighbour(call.world.Player(uId)); });
  if (!found.empty()) return found;
  int newcomer = Newcomer(call.world, from, to);
  return newcomer > 0 ? std::vector{newcomer} : found;
}

// Nobody learns from somebody who knows less.
std::vector<int> Masters(Call& call) {
  constexpr int kHighest = 1000;
  return OfLevel(call, std::max(MentorRules(call.world)["MLv"].AsInt(), call.me.GetInt("level") + 1),
                 kHighest);
}

ROUTE([](Call& call, const UL_villagecp_mentor_searchMaster&) {
  constexpr size_t kMost = 6;
  std::vector<int> all = Masters(call);
  std::rotate(all.begin(), all.begin() + size_t(Now() / kMinute) % std::max<size_t>(1, all.size()),
              all.end());
  all.resize(std::min(all.size(), kMost));
  call.reply.Set("Master", Bases(call.world, all));
})

ROUTE([](Call& call, const UL_villagecp_mentor_zhaotuFast&) {
  constexpr int kLuck = 3;
  std::vector<int> all = YoungNeighbours(call);
  if (all.empty() || Random::Below(kLuck) != 0) return;
  Bind(call, call.me, call.world.Player(Random::Pick(all)));
  call.reply = Relations(call, call.me);
})

// Once a day a neighbour applies to a player who has nobody, for the first time soon after the player has the
// level for it. A neighbour who has no answer yet doesn't ask again.
MEANWHILE([](Call& call, int) {
  constexpr int kSoon = 5 * kMinute;
  BonValue rules = MentorRules(call.world);
  int level = call.me.GetInt("level");
  bool isMaster = level >= rules["MLv"].AsInt();
  if (level < rules["ALv"][0].AsInt() || CountShips(call.me, "uIdA", kCurrent) > 0) return;
  if (isMaster && CountShips(call.me, "uIdM", kCurrent) > 0) return;
  BonDocument social = Social(call.me);
  if (!social.Contains("mentorsCame")) social.Set("mentorsCame", Now() - kDay + kSoon);
  if (social.GetInt("mentorsCame") + kDay > Now()) return;
  social.Set("mentorsCame", Now());
  std::vector<int> all = isMaster ? YoungNeighbours(call) : Masters(call);
  std::erase_if(all, [&](int uId) {
    BonDocument other = call.world.Player(uId);
    return !IsNeighbour(other) || IsWaiting(other, call.me, !isMaster);
  });
  if (!all.empty()) Apply(PlayerBy(call.world, Random::Pick(all)), call.me, !isMaster);
})

// --- seeing and parting ---

ROUTE([](Call& call, const UL_villagecp_mentor_getMyMentorShip&) {
  LetNeighboursStudy(call);
  call.reply = Relations(call, call.me);
})

ROUTE([](Call& call, const UL_villagecp_mentor_getUserMentorShip& asked) {
  call.reply = Relations(call, PlayerBy(call.world, asked.uidF));
})

// Ends the relation. Returns the virtue that the master still gets.
int Part(Call& call, const BonDocument& ship) {
  int virtue = CollectVirtue(call, ship);
  String key = ship["id"].AsString();
  Ships(Partner(call, ship)).Remove(key.view());
  Ships(call.me).Remove(key.view());
  return virtue;
}

ROUTE([](Call& call, const UL_villagecp_mentor_disengage& asked) {
  BonDocument ship = Ships(call.me)[Concat(asked.id)].AsBonDocument();
  if (ship.IsNone()) return;  // the other one was faster
  int virtue = Part(call, ship);
  if (virtue > 0 && ship.GetInt("uIdM") == call.uId())
    call.reply.Set("user", BonDocument{{"deltaMM", virtue}});
})

// In older worlds a master could become a disciple, too, and found neither lessons nor disciples any more.
MEANWHILE([](Call& call, int) {
  if (!IsMaster(call.me)) return;
  for (const BonElement& element : CopyOf(Ships(call.me))) {
    BonDocument ship = element.value.AsBonDocument(), master = Partner(call, ship);
    if (ship.GetInt("uIdA") != call.uId() || ship.GetInt("status") != kCurrent) continue;
    Part(call, ship);
    const char* end = "的师徒关系结束了。";
    SendSystemMessage(call.me, Concat("你已经做了师父，和", master.GetString("uName"), end));
    SendSystemMessage(master, Concat(call.me.GetString("uName"), "已经做了师父，和你", end));
  }
})

// The client holds yesterday's records, and counts no lesson of today in them any more.
EVERY_DAY([](Call& call) {
  for (const BonElement& told : Relations(call, call.me)) call.reply.Set(told.name, told.value);
})

}  // namespace
}  // namespace server
