/*
 * Leads an achievement through its grades. diff is the grade being worked for, and the condition,
 * the description and the rewards all follow from it; kAllClaimed means that no grade is left.
 * Saved progress belongs to the present condition, so the grade must be set before it is loaded.
 */
#include "tasks/model/achievement.h"

#include "core/text/split.h"
#include "data/player/mission.h"
#include "data/player/pet_order.h"
#include "data/seeds/tasks.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"

namespace game {

REGISTER(AchievementTask, "AchievementTask")

AchievementTask::AchievementTask(const Ref<SD_MissionAchievement>& row, int grade)
    : index(row->index), id(row->mId), title(row->name), diff(grade), achievement(row) {
  Refresh();
}
AchievementTask::~AchievementTask() = default;

void AchievementTask::Refresh() {
  finishConditions.clear();
  // With all grades claimed there is no target to build, but one condition is still put in, so the
  // list isn't empty.
  finishConditions.push_back(diff < kAllClaimed ? TaskCondition::CreateAchievement(achievement, diff)
                                                : New<TaskCondition_Unknown>());
  RefreshReward();
}

void AchievementTask::RefreshReward() {
  finishActions.clear();
  describe = achievement->GetDesc(diff);
  for (std::string_view script : SplitFilled(achievement->reward, ';')) {
    AddAction(finishActions, TaskAction::Create(String(script), diff));
  }
}

void AchievementTask::NextGrade() {
  ++diff;
  // Both marks fall for a new grade and rise together after the last.
  is已达成 = is已领取 = diff == kAllClaimed;
  // Keeps the condition and changes its target, where Refresh would build a new one.
  if (diff < kAllClaimed) finishConditions[0]->RefreshTagetCount(diff);
  RefreshReward();
}

void AchievementTask::LoadFromData(const TD_MissionRunning& data) {
  if (!data.mFile.IsEmpty()) finishConditions.Load(data.mFile);
}

void AchievementTask::SendProgress() const {
  auto progress = New<RE_Mission>();
  progress->id = id;
  progress->mFile = finishConditions.Save();
  Tell(New<UL_villagecp_mission_updateMission>(List<Ref<RE_Mission>>{progress}));
}

String AchievementTask::GetDescribe() const {
  return GameUtil::ReplaceNameInText(describe, false, "");
}

}  // namespace game
