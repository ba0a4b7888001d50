// The daily tournaments: their schedule, and what the client is told of them. They are kept under "cups" in
// the player's record.
#include "core/time_util.h"
#include "data/rules/newcomers_cup.h"
#include "server/competition/period.h"
#include "server/day.h"
#include "server/neighbours/neighbours.h"

namespace server {

using game::Concat;

// The master cup runs from midnight to midnight and, by its last field, lets players who aren't in
// it enrol for the next one early. The newcomers' cup runs from noon to noon.
const Cup kMasterCup{"MasterFight", "mfTime", "武道大会", 0, 10, 200, true};
const Cup kNewcomersCup{
    "NewFight", "nfTime", "新人王大赛", 12 * 3600, game::NewcomersCup::kFrom, game::NewcomersCup::kTo};

namespace {

struct Plan {
  int no = 0;  // of the period
  BonDocument times;
};

// Moments are seconds after midnight, or day, hour and minute.
int Moment(const BonValue& time) {
  // Hour 20, minute 30 gives 73800. With a "w" of 1, hour 9 is 33 hours after midnight, or 118800,
  // so a cup that starts at noon can have rounds on the next morning.
  return time.IsBonDocument() ? (time["w"].AsInt() * 24 + time["h"].AsInt()) * 3600 + time["m"].AsInt() * 60
                              : time.AsInt();
}

Plan PlanOf(const World& world, const Cup& cup, int now = Now()) {
  constexpr int kFirstDay = 20400;
  const BonValue table = world.Tables()[cup.name];
  // The midnight is that of the day on which the cup began: at ten in the morning a cup that
  // starts at noon still belongs to yesterday.
  int midnight = int(world.Clock().StartOf(now - cup.dayStart)), start = midnight + cup.dayStart;
  int selection = midnight + Moment(table["Mass"]["startTime"]), step = table["Mass"]["step"].AsInt() * 60;
  // The number rises by one each day, so the difference between two periods is a number of days.
  // Record relies on that.
  Plan plan{world.Clock().DayOf(midnight) - kFirstDay, {}};
  // The first fight shows one step after the selection starts and the eighth after eight steps;
  // MassEnd leaves one step more. "end" is the last second before the next enrolment.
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

// Whoever won the last match of a period that is over.
BonValue ChampionOf(const BonDocument& record) {
  // The final is the only match of round 1.
  const BonValue last = record["finals"]["1"][0];
  if (last.IsNone()) return record["champion"];  // nobody has won since
  return BonDocument{{"no", record["no"]}, {"uId", last[last["win"].AsBoolean() ? "a" : "b"]}};
}

// Ends the cup before this one.
BonDocument Begin(Call& call, const Cup& cup, const Plan& plan) {
  // Finishes the old record, if there is one, and puts a new one in its place; the old fights,
  // finals and reports go with it.
  BonDocument cups = Private(call.me).EnsureBonDocument("cups"), last = cups[cup.name].AsBonDocument();
  BonValue champion;
  if (!last.IsNone()) {
    // Must come before ChampionOf: if nobody has looked since, the final is fought only now.
    Period(call, cup, last).End();
    champion = ChampionOf(last);
  }
  // The champion is carried along because Rivals leaves him out and TitleOf names him.
  BonDocument record{{"no", plan.no},
                     {"Enrolled", false},
                     {"fights", BonArray()},
                     {"champion", champion},
                     {"times", plan.times}};
  cups.Set(cup.name, record);
  return record;
}

// Gives the cup's record as it should be at this moment: begins a new one if the old is over,
// takes over the present schedule, and fights what is due. Everything that changes a cup or shows
// it to the player should get the record here.
BonDocument Record(Call& call, const Cup& cup) {
  constexpr int kAhead = 2;  // a player enrolled for tomorrow's cup may fly west
  BonDocument record = Private(call.me)["cups"][cup.name].AsBonDocument();
  Plan plan = PlanOf(call.world, cup);
  // Without a record this is -1, which counts as over. Today's record gives 0, and one begun early
  // for tomorrow gives 1.
  int ahead = record.IsNone() ? -1 : record.GetInt("no") - plan.no;
  // A record from the future is kept until its own day has passed, but one that is more than
  // kAhead days ahead is replaced at once.
  bool isOver = ahead < 0 || (ahead > 0 && Now() >= record["times"]["nextEnroll"].AsInt());
  if (isOver || ahead > kAhead) record = Begin(call, cup, plan);
  // Where the hours change between two versions, a selection that has begun goes on as it was.
  bool isSelecting =
      record["fights"].AsBonArray().Count() > 0 && record["times"]["16"].AsInt() == plan.times.GetInt("16");
  // Only for today's record. One begun early keeps its own times, among them the "Enroll" that
  // LookForNext has set.
  if (ahead == 0 && !isSelecting) record.Set("times", plan.times);
  // After a flight west the player can still enrol: finals fought without him are void then.
  if (!record.GetBoolean("Enrolled") && Now() < record["times"]["EnrollEnd"].AsInt()) {
    // "paid" has to go with the finals, or Advance would fight them again without giving the
    // player his prize.
    for (const char* fought : {"finals", "paid"}) record.Remove(fought);
  }
  // Comes last, since it goes by the times and the enrolment settled above.
  Period(call, cup, record).Advance(Now());
  return record;
}

bool MayEnter(const Cup& cup, const BonDocument& player) {  // by his level
  int level = player.GetInt("level");
  return cup.minLevel <= level && level <= cup.maxLevel;
}

// A player who isn't in a cup can enrol for the next one as soon as this one is over.
bool WaitsForNext(const Cup& cup, const BonDocument& record) {
  return cup.isOverEarly && !record.GetBoolean("Enrolled");
}

// --- for the client ---

BonArray Selection(Call& call, const BonDocument& record) {
  BonArray fights;
  for (const BonValue& fight : record["fights"].AsBonArray()) {
    // The record holds only the rival and the outcome, so the report for the client is put
    // together from names and the result.
    BonDocument sides{{"A", Name(call.me)}, {"B", Name(PlayerBy(call.world, fight["uId"].AsInt()))}};
    BonDocument report{{"Init", sides}, {"Result", BonDocument{{"Win", fight["win"]}}}};
    fights.Add(BonDocument{
        {"roundNo", fights.Count() + 1}, {"uIdA", call.uId()}, {"report", report}, {"status", 1}});
  }
  return fights;
}

// Future rounds are sent as null, so that yesterday's disappear.
BonDocument Bracket(Call& call, const BonDocument& record) {
  BonDocument rounds;
  for (int round : kRounds) {
    const BonValue matches = record["finals"][Concat(round)];
    if (matches.IsNone()) {
      rounds.Set(Concat(round), nullptr);
      continue;
    }
    BonArray reports;
    for (const BonValue& match : matches.AsBonArray()) {
      reports.Add(BonDocument{{"A", Name(PlayerBy(call.world, match["a"].AsInt()))},
                              {"B", Name(PlayerBy(call.world, match["b"].AsInt()))},
                              {"win", match["win"].AsBoolean() ? 1 : 0},
                              {"frId", match["id"]},
                              {"gId", 0}});
    }
    // Matches are fought as soon as their round starts, but the round counts as done only at its
    // end.
    bool isPublished = Now() >= record["times"][Concat(round, "End")].AsInt();
    rounds.Set(Concat(round), BonDocument{{"periodId", record["no"]},
                                          {"periodNo", record["no"]},
                                          {"id", round},
                                          {"reports", reports},
                                          {"done", isPublished}});
  }
  return rounds;
}

}  // namespace

// Returns the first group that includes the level. A level outside them all gets the first group,
// and a cup without groups gets none; Rivals then uses the cup's own limits.
BonValue GroupOf(const World& world, const Cup& cup, int level) {
  BonArray groups = world.Tables()[cup.name]["Group"].AsBonArray();
  for (const BonValue& group : groups) {
    if (group["MinLv"].AsInt() <= level && level <= group["MaxLv"].AsInt()) return group;
  }
  return groups.Count() > 0 ? groups.At(0) : BonValue();
}

BonDocument Tournament(Call& call, const Cup& cup) {
  constexpr int kSelecting = 1, kSelected = 2;
  // A copy, because the changes below are meant for the client only: the stored times decide when
  // fights are due and when the record is over.
  BonDocument record = Record(call, cup), times = CopyOf(record["times"].AsBonDocument());
  int fights = record["fights"].AsBonArray().Count(), level = call.me.GetInt("level"),
      start = times.GetInt("Enroll");
  if (BonValue group = GroupOf(call.world, cup, level)) times.Set("group", group);
  // A participant sees his selection until the finals begin.
  if (record.GetBoolean("Enrolled")) times.Set("MassEnd", times["16"]);
  // Even for a player below the cup's levels: he may have risen by then.
  if (WaitsForNext(cup, record)) times.Set("nextEnroll", times["1End"]);
  // With all eight fights held the status is kSelected. A player who is out after three defeats
  // has fewer, so his stays at kSelecting.
  BonDocument last{{"periodId", record["no"]},
                   {"periodNo", record["no"]},
                   {"status", fights == kFights ? kSelected : kSelecting},
                   {"roundNo", fights + 1},
                   {"eligibilityTime", start - kDay},
                   {"eligibilityTimeEnd", start + kDay}};
  return {{cup.times, times},
          {"Last", last},
          {"Enrolled", record["Enrolled"]},
          {"Mass", Selection(call, record)},
          {"Finals", Bracket(call, record)},
          {"EligibilityTime", start}};
}

// Moves a player who isn't enrolled on to tomorrow's cup once today's final has ended. Does
// nothing for a cup without early enrolment, or while his level doesn't fit.
void LookForNext(Call& call, const Cup& cup) {
  BonDocument record = Record(call, cup);
  bool isOver = WaitsForNext(cup, record) && Now() >= record["times"]["1End"].AsInt();
  if (!isOver || !MayEnter(cup, call.me)) return;
  // One day further on gives the next number, so Record sees this record as one ahead and leaves
  // it alone until its day comes.
  Plan tomorrows = PlanOf(call.world, cup, Now() + kDay);
  // Enrolment is open from now on, not only from tomorrow's start. EnrolmentFor promises the same,
  // beginning with the end of the final.
  tomorrows.times.Set("Enroll", Now());
  Begin(call, cup, tomorrows);
}

// Returns when enrolment begins and ends, or two zeros if the player is enrolled already or his
// level doesn't fit.
std::pair<int, int> EnrolmentFor(const Call& call, const Cup& cup) {
  const BonValue record = call.me[kPrivate]["cups"][cup.name];  // asked by heartbeats: must not advance it
  // As the record isn't brought up to date here, an enrolment counts only until its own
  // nextEnroll.
  bool isIn = record["Enrolled"].AsBoolean() && Now() < record["times"]["nextEnroll"].AsInt();
  if (isIn || !MayEnter(cup, call.me)) return {};
  BonDocument times = PlanOf(call.world, cup).times;
  int over = times.GetInt("1End");
  if (!cup.isOverEarly || Now() < over) return {times.GetInt("Enroll"), times.GetInt("EnrollEnd")};
  // Today's final is over, so the span runs from its end to the close of tomorrow's enrolment.
  return {over, PlanOf(call.world, cup, Now() + kDay).times.GetInt("EnrollEnd")};
}

String TitleOf(Call& call, int uId) {
  // The champion stays in the record until another final has been won, so the title outlasts a day
  // without one.
  const BonValue champion = Record(call, kNewcomersCup)["champion"];
  return champion["uId"].AsInt() == uId ? String(Concat("第", champion["no"].AsInt(), "届新人王")) : String();
}

void Enrol(Call& call, const Cup& cup) {
  BonDocument record = Record(call, cup);
  Need(MayEnter(cup, call.me), Concat(cup.minLevel, "到", cup.maxLevel, "级才能参加"));
  Need(!record.GetBoolean("Enrolled"), "你已经报名了");
  Need(Now() <= record["times"]["EnrollEnd"].AsInt(), "报名已经截止");
  // The selection and the finals are fought with the defenders, so a player without any couldn't
  // take part.
  Need(DefendersOf(call.world, call.me).Count() > 0, "请先布好防守阵型");
  record.Set("Enrolled", true);
  // The diamonds are a gift for enrolling. The flag set just before makes a second call fail
  // above, so they are given once per record.
  Gain(call.me, "FBMoney", call.world.Tables()[cup.name]["Enroll"]["Reward"]["Diamond"].AsInt());
}

BonDocument MatchReport(Call& call, const Cup& cup, int id) {
  BonDocument record = Record(call, cup);
  // The player's own matches come from the kept report; those between others are fought again with
  // the same seed and levels.
  if (const BonValue kept = record["reports"][Concat(id)]) return kept.AsBonDocument();
  // Dividing by 100 gives the round: 1607 belongs to 16 and 100 to the final.
  for (const BonValue& match : record["finals"][Concat(id / 100)].AsBonArray()) {
    if (match["id"].AsInt() != id) continue;
    BonDocument report = FightMatch(call.world, record.GetInt("no"), match);
    bool isSame = IsWon(report) == match["win"].AsBoolean();  // else an earlier version had other rules
    // A repeat with another winner would contradict the bracket that the client shows, so it is
    // refused.
    Need(isSame, "这场战斗的记录已经没有了");
    return report;
  }
  // Reached for an unknown id and also for a round that hasn't been fought yet.
  throw Refusal(1, "没有这场比赛");
}

}  // namespace server
