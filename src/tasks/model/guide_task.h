// A lesson of the guide: when it comes, what must be done, and the steps that lead the player through it.
#pragma once

#include "engine/object/type.h"
#include "tasks/actions/action.h"
#include "tasks/model/goals.h"

namespace game {

class SD_MissionGuide;

// Lessons pause until then, a moment of the server's. A clock that was set back meanwhile ends the pause,
// which would be longer than the longest.
bool IsPause(int until, int longest);

class GuideTask : public Object {
  TYPE(GuideTask, Object)
  // `enableDunIds`: the dungeons that the last row with "Dungeon:" named; this one may name others.
  GuideTask(const SD_MissionGuide& guide, std::vector<int>& enableDunIds);

  int id = 0;
  int NPC = 0;
  int putOffUntil = 0;        // a moment of the server's
  std::vector<int> dungeons;  // that it opens
  Goals activationConditions, finishConditions;
  TaskActions finishActions;  // what is said, what opens, the steps, the rewards

  bool Is可接() const { return activationConditions.IsDone(); }
  bool IsDone() const { return finishConditions.IsDone(); }
  // Its conditions are met, and its steps have something to show. A lesson that had to wait for the latter,
  // or was put off, interrupts nothing: it begins only when the player is at rest. Waiting for an answer
  // doesn't count, as it may bring what the previous lesson gave.
  bool CanBegin();
  // Then it begins again. It waits a minute; once the first stages are learnt, ten from the second time on.
  void PutOff();
  void OpenDungeon(bool finished) const;
  void EnableFunctionOfFinished() const;
  String GetTaskEnableString() const { return JoinFeatures(finishActions); }

  // The steps belong to the lesson's id.
  static TaskActions GetGuideTaskAction(int id, const std::vector<int>& dunIds);

 private:
  bool hasWaited = false;
  int waitsSince = 0;  // server time since which it has waited for its steps, or 0
};

}  // namespace game
