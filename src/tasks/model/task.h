// A task that somebody on the island gives the player: when it is offered, what to do, what is said, what it
// brings. Its state is the list of the TaskManager that holds it.
#pragma once

#include "engine/object/type.h"
#include "tasks/actions/action.h"
#include "tasks/model/goals.h"

namespace game {

class SD_MissionMission;
class TD_MissionRunning;

class Task : public Object {
  TYPE(Task, Object)
  static constexpr int kLevelGoal = 51000;  // in place of a task: reach the next level

  explicit Task(const SD_MissionMission& mission);
  explicit Task(int nextLevel);

  int id = 0;
  int NPC = 0;  // who gives it
  String describe;
  String dungeonStartDialog, dungeonEndDialog;  // around the fight in its last dungeon
  Goals activationConditions, finishConditions;
  TaskActions activationActions, finishActions;
  bool giveUp = false;   // the end brings no rewards
  bool isNew = false;    // accepted, and not yet seen in the task book
  bool changed = false;  // since it was last sent to the server

  bool Is可接() const { return activationConditions.IsDone(); }
  bool IsDone() const { return finishConditions.IsDone(); }
  TaskCondition* GetFirstCondition() const { return finishConditions.FirstOpen(); }

  BonDocument GetSaveData();  // none when nothing changed since the last time
  void LoadFromData(const TD_MissionRunning& data);
  void ClearNew();

  // For the task's card.
  String GetDescribe() const;
  String GetConditionShowText(bool finished) const;
  String GetResultShowText() const { return JoinRewards(finishActions, "   "); }
  String GetTaskEnableString() const { return JoinFeatures(finishActions); }

  // Unlocks again what the task's start, or its end, unlocked before this login.
  void EnableFunctionOfActivation() const;
  void EnableFunctionOfFinished() const;

  void OpenDungeon(bool finished) const;
  bool ShowDungeonDialog(int dungeonID, bool isEnd, const std::function<void()>& done) const;
  int GetTagetDungeonID(int lastTagetDungeonID) const;  // where to fight next, or -1

  // To the screen where the next thing can be done.
  bool CanAutoGoto() const;
  void AutoGoto() const;
};

}  // namespace game
