// The days of masters and disciples: a lesson each day, virtue for every level that the disciple reaches, and
// the graduation.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/mentors.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/rewards/rewards.h"
#include "server/social/mentors.h"

namespace server {
namespace {

using namespace game;  // its requests

// Takes the name of a time field. The 0 that Bind stores for "not yet" lies before the start of
// today, so it counts as no lesson.
bool IsToday(Call& call, const BonDocument& ship, const char* when) {
  return ship.GetInt(when) >= call.world.TodaySince();
}

// Every day without a lesson costs some closeness.
void GrowCloser(Call& call, BonDocument ship) {
  // Only whole days between two lessons are missed: one three days ago gives 3 - 1 = 2, one
  // yesterday gives 0. Before the first lesson the date is 0 and nothing is missed.
  int last = ship.GetInt("cgSuccDateline"),
      missed = last > 0 ? std::max(0, call.world.Clock().DaysBetween(last, Now()) - 1) : 0;
  // With closeness 10 and 2 missed days this gives 10 - 2 + 1 = 9. The loss stops at 1, so after a
  // lesson it is at least 2 unless the upper limit is lower.
  ship.Set("closeness",
           std::min(MentorshipRules::kCloseness, std::max(1, ship.GetInt("closeness") - missed) + 1));
  // Written last, since the missed days are counted from the old date. The partner's copy doesn't
  // change here; that takes a Share by the caller.
  ship.Set("cgSuccDateline", Now());
}

// --- the graduation ---

String RewardText(const BonValue& reward) {
  // One line such as "gold:500|diamond:0|reputation:20", the form in which Graduate hands a reward
  // to Send.
  return Concat("gold:", reward["Gold"].AsInt(), "|diamond:", reward["Diamond"].AsInt(),
                "|reputation:", reward["reputation"].AsInt());
}

// The master gets the highest step that the disciple's effort has reached.
void Graduate(Call& call, BonDocument ship, int time = Now()) {
  constexpr int kEffort = 10;  // for each level
  BonDocument master = PlayerBy(call.world, ship.GetInt("uIdM")),
              disciple = PlayerBy(call.world, ship.GetInt("uIdA"));
  // Has to precede Share, because it moves levelLastMM, and the partner's copy needs the new value
  // as well.
  int virtue = CollectVirtue(call, ship);  // the master's screen knows no graduates
  ship.Set("status", int(kGraduated));
  Share(call, ship);
  if (IsNeighbour(master)) return;
  // A disciple who began 12 levels below the graduation makes an effort of 120. The later he was
  // taken on, the less the master gets.
  int effort = (MentorshipRules::kGraduatesAt - ship.GetInt("levelStart")) * kEffort, reached = 0;
  BonValue reward;
  for (const BonElement& step : MentorRules(call.world)["Chushi"]["rewardM"].AsBonDocument()) {
    int needed = ParseInt(step.name.view()).value_or(0);
    // The names of the steps are the efforts they need. With steps 50, 100 and 150 and an effort
    // of 120, 100 remains, in whatever order the table lists them.
    if (needed > effort || needed < reached) continue;
    reached = needed;
    reward = step.value;
  }
  String news = Concat("你的徒弟", disciple.GetString("uName"), "出师了！");
  // Below the lowest step there is no reward, only the message. Both carry the given time, so a
  // graduation that Rise catches up on is dated to its own day.
  if (reached > 0) Send(master, RewardText(reward), news, time);
  SendSystemMessage(master, virtue > 0 ? String(Concat(news, "获得", virtue, "师德。")) : news, 1, nullptr,
                    time);
}

ROUTE([](Call& call, const UL_villagecp_mentor_chushi& asked) {
  BonDocument ship = ShipOf(call, asked.id);
  // The ship is kept with both sides, so being found isn't enough: only its disciple may graduate
  // through this request.
  Need(call.me.GetInt("level") >= MentorshipRules::kGraduatesAt && ship.GetInt("uIdA") == call.uId(),
       "还不能出师");
  // Graduate changes the status, so this check also keeps the reward below from being paid twice
  // for one ship.
  Need(ship.GetInt("status") == kCurrent, "你已经出师了");
  Graduate(call, ship);
  BonValue reward = MentorRules(call.world)["Chushi"]["rewardA"];
  Gain(call.me, "money", reward["Gold"].AsInt());
  Gain(call.me, "reputation", reward["reputation"].AsInt());
  Gain(call.me, "FBMoney", reward["Diamond"].AsInt());
  call.clientBooks = {"FBMoney"};
  call.reply = {{"reward", reward}, {"myMentorShip", BonArray{Told(call, ship)}}};
})

// --- what neighbours do ---

// A disciple rises by a level each day, and by one more with each lesson.
void Rise(Call& call, BonDocument ship, int time) {
  BonDocument disciple = Partner(call, ship);
  int level = std::min(MentorshipRules::kGraduatesAt, disciple.GetInt("level") + 1);
  GrowUp(call.world, disciple, level);  // a disciple who got this far by himself counts as taught, too
  // The caller's time is passed on, as the level may belong to an earlier day.
  if (level >= MentorshipRules::kGraduatesAt) Graduate(call, ship, time);
}

MEANWHILE([](Call& call, int since) {
  const int days = call.world.Clock().DaysBetween(since, Now()),
            today = int(call.world.Clock().StartOf(Now()));
  for (const BonElement& element : Ships(call.me)) {
    BonDocument ship = element.value.AsBonDocument();
    // Asked anew in every round of the loop below, since Rise may let the disciple graduate, and
    // then the remaining days no longer count.
    auto isOurs = [&] { return ship.GetInt("uIdM") == call.uId() && ship.GetInt("status") == kCurrent; };
    // After an absence of 3 days, ago runs 2, 1, 0: the day before yesterday, yesterday and today,
    // each dated to its start. On the same day there is no round at all.
    for (int ago = days - 1; ago >= 0 && isOurs() && IsNeighbour(Partner(call, ship)); --ago)
      Rise(call, ship, today - ago * kDay);
  }
  LetNeighboursStudy(call);
})

// --- lessons ---

// The client takes code 1 for a lesson that counts, and counts it.
ROUTE([](Call& call, const UL_villagecp_mentor_chuangong& asked) {
  constexpr int kDone = 1;
  // Code 1 would make the client count the lesson, so a refusal has to carry another one.
  call.refusal = 0;
  BonDocument ship = ShipOf(call, asked.id);
  bool isOurs = ship.GetInt("uIdM") == call.uId() && ship.GetInt("status") == kCurrent;
  Need(isOurs && !IsToday(call, ship, "cgStartDateline"), "今天已经传过道了");
  // This limit spans all disciples of the player, while the check above allows one lesson a day
  // for each ship.
  Need(call.me.GetInt("usedCGTimes") < MentorshipRules::kLessons, "今天的传道次数用完了");
  ship.Set("cgStartDateline", Now());
  // The disciple accepts the lesson from his own copy, so without this he would never see that he
  // was taught.
  Share(call, ship);
  Gain(call.me, "usedCGTimes", 1);
  call.clientBooks = {"usedCGTimes"};
  call.reply.Set("code", kDone);
})

ROUTE([](Call& call, const UL_villagecp_mentor_acceptChuangong& asked) {
  BonDocument ship = ShipOf(call, asked.id);
  // Taken before the experience is added, so a level gained by this very lesson doesn't raise it:
  // level 12 gives 240.
  int experience = 20 * call.me.GetInt("level");
  // A lesson lapses at the end of its day, since both dates are compared with the start of today.
  bool isTaught = ship.GetInt("uIdA") == call.uId() && IsToday(call, ship, "cgStartDateline");
  Need(isTaught && !IsToday(call, ship, "cgSuccDateline"), "现在不能受道");
  GrowCloser(call, ship);
  Share(call, ship);
  Gain(call.me, "usedCGTimes", 1);
  GainExperience(call, experience);
  call.reply = {{"reward", BonDocument{{"exp", experience}}}, {"myMentorShip", BonArray{Told(call, ship)}}};
})

// --- virtue ---

ROUTE([](Call& call, const UL_villagecp_mentor_getMM& asked) {
  BonDocument ship = ShipOf(call, asked.id);
  // A disciple who asks gets 0 and so the refusal below, without anything being collected.
  int points = ship.GetInt("uIdM") == call.uId() ? CollectVirtue(call, ship) : 0;
  Need(points > 0, "还没有新的师德");
  Share(call, ship);
  call.reply.Set("user", BonDocument{{"deltaMM", points}});
})

}  // namespace

// For each level that the disciple has reached, as many points as its number.
int CollectVirtue(Call& call, BonDocument ship) {
  BonValue rules = MentorRules(call.world);
  int level = PlayerBy(call.world, ship.GetInt("uIdA")).GetInt("level"), last = ship.GetInt("levelLastMM"),
      points = 0;
  // Counts from the level after the last one paid for, or after the start if nothing was collected
  // yet. From 10 to 13 that is 11 + 12 + 13 = 36. Levels above the table's limit bring nothing.
  for (int i = (last > 0 ? last : ship.GetInt("levelStart")) + 1;
       i <= std::min(level, rules["Chushi"]["Lv"].AsInt()); ++i)
    points += i;
  bool isKnown = Now() - ship.GetInt("dateline") >= rules["MinDays"].AsInt() * kDay;
  // A relation that is too young loses nothing: levelLastMM stays where it was, and the same
  // levels count at a later try.
  if (!isKnown || points == 0) return 0;
  ship.Set("levelLastMM", level);
  Gain(PlayerBy(call.world, ship.GetInt("uIdM")), "mentorMorality", points);
  return points;
}

// Handles both roles, but only for current ships with a neighbour. A neighbour as master gives
// today's lesson by setting its date, and the player accepts it by request; a neighbour as
// disciple accepts what the player taught today, once a day.
void LetNeighboursStudy(Call& call) {
  for (const BonElement& element : Ships(call.me)) {
    BonDocument ship = element.value.AsBonDocument();
    if (ship.GetInt("status") != kCurrent || !IsNeighbour(Partner(call, ship))) continue;
    bool isMaster = ship.GetInt("uIdM") == call.uId(), isTaught = IsToday(call, ship, "cgStartDateline");
    if (!isMaster && !isTaught) ship.Set("cgStartDateline", Now());
    if (!isMaster || !isTaught || IsToday(call, ship, "cgSuccDateline")) continue;
    // Comes before Rise, which may end in a graduation and then copies the ship to the partner,
    // closeness included.
    GrowCloser(call, ship);
    Rise(call, ship, Now());
  }
}

}  // namespace server
