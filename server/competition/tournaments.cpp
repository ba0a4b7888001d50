// The daily tournaments: enrolment, a selection of eight fights, and the finals of sixteen. What should have
// happened since the last look is fought when somebody asks. It is kept under "cups" in the player's record.
#include <algorithm>
#include <cstdlib>

#include "core/time_util.h"
#include "server/competition.h"
#include "server/neighbours.h"
#include "server/social.h"

namespace server {

using game::Concat;

const Cup kMasterCup{"MasterFight", "mfTime", "武道大会", 0, 10, 200};
const Cup kNewcomersCup{"NewFight", "nfTime", "新人王大赛", 12 * 3600, 60, 90};

namespace {

constexpr int kDay = 86400, kFights = 8, kPlayers = 16, kOut = 3;
constexpr int kRounds[] = {16, 8, 4, 1};

struct Plan {
  int no = 0;  // of the period
  BonDocument times;
  int Get(std::string_view name) const { return times[name].AsInt(); }
};

// Moments are seconds after midnight, or day, hour and minute.
int Moment(const BonValue& time) {
  return time.IsBonDocument() ? (time["w"].AsInt() * 24 + time["h"].AsInt()) * 3600 + time["m"].AsInt() * 60
                              : time.AsInt();
}

Plan PlanOf(const World& world, const Cup& cup) {
  constexpr int kFirstDay = 20400;
  const BonValue table = world.Tables()[cup.name];
  int midnight = int(game::TimeUtil::LocalMidnight(Now() - cup.dayStart)), start = midnight + cup.dayStart;
  int selection = midnight + Moment(table["Mass"]["startTime"]), step = table["Mass"]["step"].AsInt() * 60;
  Plan plan{(midnight + kDay / 2) / kDay - kFirstDay, {}};
  plan.times = BonDocument{{"Enroll", start},
                           {"EnrollEnd", midnight + Moment(table["Enroll"]["endTime"])},
                           {"MassStart", selection},
                           {"MassShow", selection + step},
                           {"MassEnd", selection + step * (kFights + 1)},
                           {"end", start + kDay - 1},
                           {"nextEnroll", start + kDay}};
  for (int round : kRounds) {
    const BonValue row = table["Finals"][Concat(round)];
    int prepares = midnight + Moment(row["startTime"]);
    plan.times.Set(Concat(round), prepares);
    plan.times.Set(Concat(round, "End"), prepares + row["step"].AsInt() * 60);
  }
  return plan;
}

BonDocument Name(const BonDocument& player) {
  return {{"uId", player["uId"]},
          {"uName", player["uName"]},
          {"serverId", player["serverId"]},
          {"uAvatar", player["uAvatar"]}};
}

LineUp DefendersOf(const World& world, const BonDocument& player) {
  return PlayersLineUp(world, player, player.GetString("myformation", ""));
}

// The same luck for the same match, so that it can be fought again for whoever wants to see it.
BonDocument FightWithLuck(World& world, int a, int b, int luck) {
  int next = std::rand();
  std::srand(unsigned(luck));
  BonDocument report = Fight(DefendersOf(world, PlayerBy(world, a)), DefendersOf(world, PlayerBy(world, b)));
  std::srand(unsigned(next));
  return report;
}

// Neighbours, those of about the player's level first.
std::vector<int> Rivals(Request& ask) {
  std::vector<std::pair<int, int>> rivals;
  for (int uId : ask.world.Players()) {
    BonDocument player = ask.world.Player(uId);
    int distance = std::abs(player.GetInt("level") - ask.player.GetInt("level"));
    if (IsNeighbour(player)) rivals.push_back({distance, uId});
  }
  std::ranges::sort(rivals);
  std::vector<int> uIds;
  for (auto& [distance, uId] : rivals) uIds.push_back(uId);
  return uIds;
}

class Period {
 public:
  Period(Request& ask, const Cup& cup, BonDocument record)
      : ask_(ask),
        cup_(cup),
        record_(record),
        times_(record["times"].AsBonDocument()),
        no_(record.GetInt("no")) {}

  void Advance(int now) {
    if (record_.GetBoolean("Enrolled")) Select(now);
    for (int round : kRounds) {
      if (now >= Time(round) && !Finals().Contains(Concat(round))) FightRound(round);
    }
    if (now >= Time(1, "End") && !record_.GetBoolean("paid")) Pay();
  }
  bool IsIn() const { return record_.GetBoolean("Enrolled") && Losses() < kOut; }

 private:
  BonDocument Finals() { return record_.EnsureBonDocument("finals"); }
  int Time(int round, const char* end = "") const { return times_.GetInt(Concat(round, end)); }
  const BonValue Table() const { return ask_.world.Tables()[cup_.name]; }
  int Losses() const {
    int losses = 0;
    for (const BonValue& fight : record_["fights"].AsBonArray()) losses += !fight["win"].AsBoolean();
    return losses;
  }

  void Select(int now) {
    int first = times_.GetInt("MassShow"), step = Table()["Mass"]["step"].AsInt() * 60;
    BonArray fights = record_["fights"].AsBonArray();
    std::vector<int> rivals = Rivals(ask_);
    while (fights.Count() < kFights && Losses() < kOut && now >= first + fights.Count() * step) {
      int number = fights.Count() + 1, rival = rivals[size_t((no_ + number) % 12)];
      bool won = IsWon(
          Fight(DefendersOf(ask_.world, ask_.player), DefendersOf(ask_.world, PlayerBy(ask_.world, rival))));
      fights.Add(BonDocument{{"uId", rival}, {"win", won}});
      if (!won) continue;
      Gain(ask_.player, "money", number * Table()["NoN"]["Gold"].AsInt());
      Gain(ask_.player, "reputation", number * Table()["NoN"]["reputation"].AsInt());
    }
  }

  std::vector<int> PlayersOf(int round) {
    std::vector<int> players;
    if (round == kPlayers) {
      players = Rivals(ask_);
      players.resize(kPlayers);
      if (IsIn()) players[size_t(no_ % kPlayers)] = ask_.uId();
      return players;
    }
    int before = round == 1 ? 4 : round * 2;
    for (const BonValue& match : Finals()[Concat(before)].AsBonArray())
      players.push_back(match[match["win"].AsBoolean() ? "a" : "b"].AsInt());
    return players;
  }

  void FightRound(int round) {
    std::vector<int> players = PlayersOf(round);
    BonArray matches;
    for (size_t i = 0; i + 1 < players.size(); i += 2) {
      int id = round * 100 + int(i) / 2, a = players[i], b = players[i + 1];
      BonDocument report = FightWithLuck(ask_.world, a, b, no_ * 10000 + id);
      matches.Add(BonDocument{{"a", a}, {"b", b}, {"id", id}, {"win", IsWon(report)}});
      // The player's pets change; so these are kept.
      if (a == ask_.uId() || b == ask_.uId()) record_.EnsureBonDocument("reports").Set(Concat(id), report);
    }
    Finals().Set(Concat(round), matches);
  }

  // The best place that the player has reached.
  const char* Prize() {
    const char* prize = nullptr;
    for (int round : kRounds) {
      for (const BonValue& match : Finals()[Concat(round)].AsBonArray()) {
        if (match["a"].AsInt() != ask_.uId() && match["b"].AsInt() != ask_.uId()) continue;
        bool won = (match["a"].AsInt() == ask_.uId()) == match["win"].AsBoolean();
        prize = round == 16 ? "No16" : round == 8 ? "No8" : round == 4 ? "No3" : won ? "No1" : "No2";
      }
    }
    return prize;
  }

  // Nobody need be there to be given it: a message tells.
  void Pay() {
    record_.Set("paid", true);
    const char* prize = Prize();
    if (!prize) return;
    const BonValue reward = Table()[prize];
    int gold = reward["Gold"].AsInt(), reputation = reward["reputation"].AsInt(),
        diamonds = reward["Diamond"].AsInt();
    Gain(ask_.player, "money", gold * 10000);
    Gain(ask_.player, "reputation", reputation);
    Gain(ask_.player, "FBMoney", diamonds);
    Tell(ask_.player, Concat("你在第", no_, "届", cup_.title, "中获得", reward["shopDesc"].AsString(),
                             "，奖励", gold, "万金币、", reputation, "声望、", diamonds, "钻石已经送到。"));
  }

  Request& ask_;
  const Cup& cup_;
  BonDocument record_, times_;
  int no_;
};

BonDocument Record(Request& ask, const Cup& cup) {
  BonDocument cups = ask.player.EnsureBonDocument("cups"), record = cups[cup.name].AsBonDocument();
  Plan plan = PlanOf(ask.world, cup);
  if (!record.IsNone() && record.GetInt("no") != plan.no)
    Period(ask, cup, record).Advance(record["times"]["end"].AsInt());  // nobody has looked since
  if (record.IsNone() || record.GetInt("no") != plan.no) {
    record = BonDocument{{"no", plan.no}, {"Enrolled", false}, {"fights", BonArray()}};
    cups.Set(cup.name, record);
  }
  record.Set("times", plan.times);
  Period(ask, cup, record).Advance(Now());
  return record;
}

// --- for the client ---

BonArray Selection(Request& ask, const BonDocument& record) {
  BonArray fights;
  for (const BonValue& fight : record["fights"].AsBonArray()) {
    BonDocument sides{{"A", Name(ask.player)}, {"B", Name(PlayerBy(ask.world, fight["uId"].AsInt()))}};
    BonDocument report{{"Init", sides}, {"Result", BonDocument{{"Win", fight["win"]}}}};
    fights.Add(
        BonDocument{{"roundNo", fights.Count() + 1}, {"uIdA", ask.uId()}, {"report", report}, {"status", 1}});
  }
  return fights;
}

// Rounds to come are named, too, so that those of yesterday go.
BonDocument Bracket(Request& ask, const BonDocument& record) {
  BonDocument rounds;
  for (int round : kRounds) {
    const BonValue matches = record["finals"][Concat(round)];
    if (matches.IsNone()) {
      rounds.Set(Concat(round), nullptr);
      continue;
    }
    BonArray reports;
    for (const BonValue& match : matches.AsBonArray()) {
      reports.Add(BonDocument{{"A", Name(PlayerBy(ask.world, match["a"].AsInt()))},
                              {"B", Name(PlayerBy(ask.world, match["b"].AsInt()))},
                              {"win", match["win"].AsBoolean() ? 1 : 0},
                              {"frId", match["id"]},
                              {"gId", 0}});
    }
    bool isPublished = Now() >= record["times"][Concat(round, "End")].AsInt();
    rounds.Set(Concat(round), BonDocument{{"periodId", record["no"]},
                                          {"periodNo", record["no"]},
                                          {"id", round},
                                          {"reports", reports},
                                          {"done", isPublished}});
  }
  return rounds;
}

// That of the player's level; beginners watch the first one.
BonValue GroupOf(const World& world, const Cup& cup, int level) {
  BonArray groups = world.Tables()[cup.name]["Group"].AsBonArray();
  for (const BonValue& group : groups) {
    if (group["MinLv"].AsInt() <= level && level <= group["MaxLv"].AsInt()) return group;
  }
  return groups.Count() > 0 ? groups.At(0) : BonValue();
}

}  // namespace

BonDocument Tournament(Request& ask, const Cup& cup) {
  constexpr int kSelecting = 1, kSelected = 2;
  BonDocument record = Record(ask, cup), times = CopyOf(record["times"].AsBonDocument());
  int fights = record["fights"].AsBonArray().Count(), level = ask.player.GetInt("level"),
      start = times.GetInt("Enroll");
  if (BonValue group = GroupOf(ask.world, cup, level)) times.Set("group", group);
  BonDocument last{{"periodId", record["no"]},
                   {"periodNo", record["no"]},
                   {"status", fights == kFights ? kSelected : kSelecting},
                   {"roundNo", fights + 1},
                   {"eligibilityTime", start - kDay},
                   {"eligibilityTimeEnd", start + kDay}};
  return {{cup.times, times},
          {"Last", last},
          {"Enrolled", record["Enrolled"]},
          {"Mass", Selection(ask, record)},
          {"Finals", Bracket(ask, record)},
          {"EligibilityTime", start}};
}

void Enrol(Request& ask, const Cup& cup) {
  BonDocument record = Record(ask, cup);
  int level = ask.player.GetInt("level");
  if (level < cup.minLevel || level > cup.maxLevel)
    throw Refusal(1, Concat(cup.minLevel, "到", cup.maxLevel, "级才能参加"));
  if (record.GetBoolean("Enrolled")) throw Refusal(1, "你已经报名了");
  if (Now() > record["times"]["EnrollEnd"].AsInt()) throw Refusal(1, "报名已经截止");
  if (DefendersOf(ask.world, ask.player).Count() == 0) throw Refusal(1, "请先布好防守阵型");
  record.Set("Enrolled", true);
  Gain(ask.player, "FBMoney", ask.world.Tables()[cup.name]["Enroll"]["Reward"]["Diamond"].AsInt());
}

BonDocument MatchReport(Request& ask, const Cup& cup, int id) {
  BonDocument record = Record(ask, cup);
  if (const BonValue kept = record["reports"][Concat(id)]) return kept.AsBonDocument();
  for (const BonValue& match : record["finals"][Concat(id / 100)].AsBonArray()) {
    if (match["id"].AsInt() == id)
      return FightWithLuck(ask.world, match["a"].AsInt(), match["b"].AsInt(),
                           record.GetInt("no") * 10000 + id);
  }
  throw Refusal(1, "没有这场比赛");
}

}  // namespace server
