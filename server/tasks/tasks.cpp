// Tasks, lessons and achievements.
#include "core/text/split.h"
#include "net/requests/village_g_to_m.h"
#include "server/rewards/rewards.h"
#include "server/workshops/gem_merchant.h"

namespace server {
namespace {

using namespace game;  // its requests

// "exp:20;gold:300"
void GrantTask(Call& call, const String& rewards) {
  for (std::string_view reward : SplitFilled(rewards.view(), ';')) {
    auto parts = Split(reward, ':');
    // Experience has its own way, whatever the case of its name. All else goes to Grant as the
    // whole piece, and so does an "exp" without an amount.
    if (ToLower(parts[0]) == "exp" && parts.size() > 1)
      GainExperience(call, ParseInt(parts[1]).value_or(0));
    else
      Grant(call, reward);
  }
}

BonArray Running(BonDocument mission) {
  // The stored key is spelled "runing"; with another spelling the lists already saved would not be
  // found.
  if (!mission.Contains("runing")) mission.Set("runing", BonArray());
  return mission["runing"].AsBonArray();
}

void Drop(BonArray running, int id) {
  for (int i = 0; i < running.Count(); ++i) {
    // Removes the first match and stops at once, so the shifted indices do no harm. An id that
    // isn't listed changes nothing.
    if (running.At(i)["mId"].AsInt() == id) return running.RemoveAt(i);
  }
}

// Tasks and lessons have one reward, whatever the grade. Only an id found in neither table is
// looked up as an achievement, where the grade counts.
String RewardOf(Call& call, int id, int grade) {
  for (const char* table : {"Mission.Mission", "Mission.MissionGuide"}) {
    BonDocument row = call.world.Row(table, "mId", id);
    if (!row.IsNone()) return row.GetString("reward", "");
  }
  BonDocument achievement = call.world.Row("Mission.MissionAchievement", "mId", id);
  Need(!achievement.IsNone(), "没有这个任务");
  // One amount for each grade, counted from 1: "gold:10|20|30" with grade 2 becomes "gold:20", a
  // form that GrantTask can read.
  String reward = achievement.GetString("reward");
  auto parts = Split(reward.view(), ':');
  auto amounts = SplitInts(parts.back(), '|');
  Need(grade > 0 && grade <= int(amounts.size()), "没有这个等级的成就");
  return Concat(parts[0], ":", amounts[size_t(grade) - 1]);
}

// The client keeps its own list of tasks, and reads this one when it begins.
BonDocument MissionsOf(Call& call) {
  call.clientBooks = {"myMission"};
  return call.me.EnsureBonDocument("myMission");
}

ROUTE([](Call& call, const UL_villagecp_mission_finishMission& asked) {
  BonDocument mission = MissionsOf(call);
  // Grade 2 of achievement 17 is noted as "17:2", and task 17 as "17". Each grade is thus claimed
  // separately, and each only once.
  String entry = asked.grade > 0 ? Concat(asked.mid, ":", asked.grade) : Concat(asked.mid),
         finished = mission.GetString("finished", "");
  Need(!HasPiece(finished.view(), ',', entry.view()), "已经领过奖励了");
  // An unknown task or grade is refused by RewardOf here, before the entry is noted as finished.
  GrantTask(call, RewardOf(call, asked.mid, asked.grade));
  mission.Set("finished", finished.IsEmpty() ? entry : String(Concat(finished, ",", entry)));
  if (asked.grade == 0) Drop(Running(mission), asked.mid);
  PrepareGemMachine(call);  // the merchant comes to those who have built a jewellery shop
})

ROUTE([](Call& call, const UL_villagecp_mission_updateMission&) {
  BonArray running = Running(MissionsOf(call));
  for (const BonValue& change : call.p["myMission"].AsBonArray()) {
    int id = change["id"].AsInt();
    // Dropped before it is added, so that a task is listed once. A changed task moves to the end
    // of the list.
    Drop(running, id);
    running.Add(BonDocument{{"mId", id}, {"isView", change["isView"]}, {"mFile", change["mFile"]}});
  }
})

}  // namespace
}  // namespace server
