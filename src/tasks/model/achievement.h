// A goal in five grades, each with a target and diamonds of its own. Its progress carries on from grade to
// grade.
#pragma once

#include "engine/object/type.h"
#include "tasks/actions/action.h"
#include "tasks/model/goals.h"

namespace game {

class SD_MissionAchievement;
class TD_MissionRunning;

class AchievementTask : public Object {
  TYPE(AchievementTask, Object)
  static constexpr int kAllClaimed = TaskCondition::diffMax + 1;

  AchievementTask(const Ref<SD_MissionAchievement>& row, int grade);
  ~AchievementTask() override;

  const int index, id;
  const String title;
  String describe;
  Goals finishConditions;  // one
  TaskActions finishActions;
  bool is已达成 = false;  // its target is reached
  bool is已领取 = false;  // and the reward taken
  int diff;               // the grade to reach, 1 to 5, or kAllClaimed
  const Ref<SD_MissionAchievement> achievement;

  void Refresh();    // after `diff` changed
  void NextGrade();  // the reward of this one is taken
  bool IsDone() const { return finishConditions.IsDone(); }
  void LoadFromData(const TD_MissionRunning& data);
  void SendProgress() const;
  String GetResultShowText() const { return JoinRewards(finishActions, "\r\n"); }
  String GetDescribe() const;

 private:
  void RefreshReward();
};

}  // namespace game
