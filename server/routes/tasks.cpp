// Tasks, lessons, achievements, and the day's targets.
#include <algorithm>

#include "core/text/split.h"
#include "server/activities.h"
#include "server/day.h"
#include "server/rewards.h"

namespace server {
namespace {

using game::Concat;

// "exp:20;gold:300": the result says how much experience it was.
int GrantTask(Call& call, const String& rewards, BonDocument& reply) {
  // Experience is summed apart from the rest because it goes through GainExperience and back to
  // the caller, while the other rewards are collected for one call of Grant. "exp:20;gold:300"
  // leaves experience at 20 and others at "gold:300|".
  int experience = 0;
  String others = "";
  for (std::string_view reward : game::SplitFilled(rewards.view(), ';')) {
    auto parts = game::Split(reward, ':');
    // The name is compared in lower case, so "Exp:20" counts as well. An "exp" without an amount
    // goes to the others, and an amount that is no number adds 0.
    if (game::ToLower(parts[0]) == "exp" && parts.size() > 1)
      experience += game::ParseInt(parts[1]).value_or(0);
    else
      others = Concat(others, reward, "|");
  }
  // Grant's answer replaces the whole reply, so a caller must add its own fields after this call,
  // as finishMission does.
  reply = Grant(call, others);
  GainExperience(call, experience);
  return experience;
}

// Callers change the returned array in place and don't set it back, so the list has to be stored
// in the mission before it is handed out.
BonArray Running(BonDocument mission) {
  if (!mission.Contains("runing")) mission.Set("runing", BonArray());
  return mission["runing"].AsBonArray();
}

// Gives the place of the first entry with this id, or -1, which callers must test before RemoveAt.
int IndexOf(const BonArray& running, int id) {
  for (int i = 0; i < running.Count(); ++i) {
    if (running.At(i)["mId"].AsInt() == id) return i;
  }
  return -1;
}

// Looks through the three tables in this order and takes the first row with the id. The grade
// matters for achievements alone; the other two tables give their reward text unchanged.
String RewardOf(Call& call, int id, int grade) {
  const BonValue tables = call.world.Tables()["Mission"];
  for (const char* table : {"Mission", "MissionGuide", "MissionAchievement"}) {
    for (const BonValue& row : tables[table].AsBonArray()) {
      if (row["mId"].AsInt() != id) continue;
      String reward = row["reward"].AsString();
      // Comparing with a string_view compares the text; two bare const char pointers would be
      // compared by address.
      if (table != std::string_view("MissionAchievement")) return reward;
      // An achievement lists one amount for each grade: "gold:100|200|300" with grade 2 becomes
      // "gold:200". Grades count from 1, hence the check before the index is lowered by one.
      auto parts = game::Split(reward.view(), ':');
      auto amounts = game::SplitInts(parts.back(), '|');
      if (grade < 1 || grade > int(amounts.size())) throw Refusal(1, "没有这个等级的成就");
      return Concat(parts[0], ":", amounts[size_t(grade) - 1]);
    }
  }
  throw Refusal(1, "没有这个任务");
}

ROUTE_BY_NAME(finishMission, "gs", "villagecp/mission/finishMission", [](Call& call) {
  int id = call.p.GetInt("mid"), grade = call.p.GetInt("grade");
  // An achievement is noted together with its grade, such as "15:2", so its grades can be claimed
  // one after another; a plain task is noted by its id alone.
  BonDocument mission = call.me.EnsureBonDocument("myMission"), reply;
  String entry = grade > 0 ? Concat(id, ":", grade) : Concat(id),
         finished = mission.GetString("finished", "");
  if (game::HasPiece(finished.view(), ',', entry.view())) throw Refusal(1, "已经领过奖励了");
  // RewardOf throws for an unknown task or grade before anything is granted or noted as finished.
  int experience = GrantTask(call, RewardOf(call, id, grade), reply);
  mission.Set("finished", finished.IsEmpty() ? entry : String(Concat(finished, ",", entry)));
  // With a grade the entry stays in the running list; without one it is removed, if it was there.
  if (int at = IndexOf(Running(mission), id); at >= 0 && grade == 0) Running(mission).RemoveAt(at);
  reply.Set("user", Purse(call.me, experience));
  PrepareGemMachine(call);  // the merchant comes to those who have built a jewellery
  if (call.me.Contains("myGemMachine")) reply.Set("myGemMachine", call.me["myGemMachine"]);
  return reply;
})

ROUTE_BY_NAME(updateMission, "gs", "villagecp/mission/updateMission", [](Call& call) {
  BonArray running = Running(call.me.EnsureBonDocument("myMission"));
  for (const BonValue& change : call.p["myMission"].AsBonArray()) {
    // An entry that is already running is taken out and added again at the end, so a change
    // replaces the old state and doesn't double it.
    int id = change["id"].AsInt(), at = IndexOf(running, id);
    if (at >= 0) running.RemoveAt(at);
    running.Add(BonDocument{{"mId", id}, {"isView", change["isView"]}, {"mFile", change["mFile"]}});
  }
  return BonDocument();
})

// --- the day's targets ---

// They begin anew, also when there are none yet: the client then makes them.
EVERY_DAY([](Call& call) {
  if (!call.me.Contains("myDailyTarget")) return;
  BonDocument day{{"uId", call.uId()}, {"dateline", Now()}, {"rewardProgress", 0}};
  // The counters keep their names and go back to 0. The three fields set above are already in the
  // new document, so the old ones are not copied over them.
  for (const BonElement& count : call.me["myDailyTarget"].AsBonDocument()) {
    if (!day.Contains(count.name.view())) day.Set(count.name, 0);
  }
  call.me.Set("myDailyTarget", day);
})

ROUTE_BY_NAME(createTargets, "gs", "villagecp/dailytarget/create", [](Call& call) {
  BonDocument day{{"uId", call.uId()}, {"dateline", Now()}, {"rewardProgress", 0}};
  call.me.Set("myDailyTarget", day);
  return BonDocument{{"myDailyTarget", day}};
})

ROUTE_BY_NAME(updateTargets, "gs", "villagecp/dailytarget/update", [](Call& call) {
  BonDocument day = call.me.EnsureBonDocument("myDailyTarget");
  for (const BonElement& count : call.p["items"].AsBonDocument()) day.Set(count.name, count.value);
  return BonDocument();
})

ROUTE_BY_NAME(takeTargetReward, "gs", "villagecp/dailytarget/getReward", [](Call& call) {
  constexpr int kShare = 10000;  // of gold, see SD_DailyTarget
  BonDocument day = call.me.EnsureBonDocument("myDailyTarget");
  int points = call.p.GetInt("rewardProgress"), level = call.me.GetInt("level");
  // rewardProgress holds the highest step paid so far, so steps must be taken in rising order:
  // after 60 a claim for 40 is refused.
  if (points <= day.GetInt("rewardProgress")) throw Refusal(1, "已经领过奖励了");
  for (const BonValue& step : call.world.Tables()["DailyTarget"]["reward"].AsBonArray()) {
    if (step["actPercent"].AsInt() != points) continue;
    for (std::string_view reward : game::SplitFilled(step["reward"].AsString().view(), ';')) {
      auto parts = game::Split(reward, ':');
      int value = parts.size() > 1 ? game::ParseInt(parts[1]).value_or(0) : 0;
      // Whole numbers are meant here: dividing and multiplying by kShare rounds down to full ten
      // thousands. At level 10 with value 1, 54000 becomes 50000.
      if (parts[0] == "Gold") Gain(call.me, "money", (level * level * 40 + 50000) * value / kShare * kShare);
      if (parts[0] == "YueLi") Gain(call.me, "YueLi", value);
    }
    day.Set("rewardProgress", points);
    return BonDocument{{"user", Purse(call.me)}};
  }
  throw Refusal(1, "没有这份奖励");
})

}  // namespace
}  // namespace server
