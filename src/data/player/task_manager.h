// What the player is asked to do: tasks, steps of the guide, achievements, each in the list of its state.
//
// Whatever the player does, its feature reports once the server has confirmed it:
//
//   MainData::role->TaskManager()->Progress_Trade(3);
//
// A report never fails and needs no check. Everything here is defined in src/tasks.
#pragma once

#include <algorithm>
#include <functional>
#include <type_traits>

#include "core/game.h"
#include "engine/object/collections.h"

namespace game {

class AchievementTask;
class GuideTask;
class Task;

class TaskManager : public Object {
 public:
  // --- what the player did ---
  void Progress_AccepTrade();
  void Progress_Arena(int count, bool win);
  void Progress_ArenaRank(int rank);
  void Progress_Avatar();
  void Progress_Dungeon(int dungeonID, bool win, int diff);
  void Progress_Fragment(int type, int count);
  void Progress_Graduate();
  void Progress_Tollvane();
  void Progress_Login();
  void Progress_Monster(int dungeonID, int monsterType, int count);
  void Progress_Play();
  void Progress_RemoveObstacle(int type, int count);
  void Progress_Rename();
  void Progress_Resex();
  void Progress_SMS(int count);
  void Progress_SNS(int count);
  void Progress_Trade(int count);
  void Progress_TradeBeacc(int count);
  void Progress_TradeBonus(int bonus);
  void Progress_Train(int type, int count);
  // Tasks look at the records for these; features report them all the same and need not know.
  void Progress_Build() {}
  void Progress_Crystal() {}
  void Progress_Friend() {}
  void Progress_Gem() {}
  void Progress_GemQuality() {}
  void Progress_GiftStuff() {}
  void Progress_Habitat() {}
  void Progress_MentorMorality() {}
  void Progress_NewGuild() {}
  void Progress_Pet() {}
  void Progress_PetFamily() {}
  void Progress_PetOnce() {}
  void Progress_Radar() {}
  void Progress_Reputation() {}
  void Progress_Task() {}
  void Progress_UserLevel() {}
  void Progress_Vip() {}
  // For achievements alone.
  void Progress_NewClear(int type, int count);
  void Progress_NewFriend() { AchievementTaskCheck已接(); }
  void Progress_NewHabitat() { AchievementTaskCheck已接(); }
  void Progress_NewGem() { AchievementTaskCheck已接(); }
  void Progress_NewPet() { AchievementTaskCheck已接(); }
  void Progress_NewPetOnce() { AchievementTaskCheck已接(); }
  void Progress_NewAccepTrade();
  void Progress_NewTrade(int count);
  void Progress_NewTradeBeacc(int count);
  void Progress_NewArena(int count, bool win);
  void Progress_NewArenaL(int rank);
  void Progress_NewBreed();
  void Progress_NewEscort(int count);
  void Progress_NewRob(int count);
  void Progress_NewMine(int count);

  // --- the lists; each task is in one of its kind's ---
  List<Ref<Task>> tasks, tasks_不可接, tasks_可接, tasks_已接,
      tasks_历史;  // by id; the finished ones last first
  List<Ref<GuideTask>> guideTasks, guideTasks_不可接, guideTasks_已接, guideTasks_历史;
  List<Ref<AchievementTask>> achievementTasks, achievementTasks_已接, achievementTasks_历史;
  bool check已接Enable = false;    // off while something is being accepted or finished
  bool hasNewAchievement = false;  // one waits for its reward

  template <class T>
  static bool Has(const List<Ref<T>>& tasks, int id) {
    return std::any_of(tasks.Data().begin(), tasks.Data().end(),
                       [id](const auto& task) { return task->id == id; });
  }

  // --- for screens ---
  void TaskCheckProgress();  // sends what has changed
  void TaskCheck已接();      // finishes the first task that is done; the main screen asks now and then
  void AchievementTaskCheck已接();
  void Task开始激活(const Ref<Task>& task);  // the player accepts it
  void Task开始结束(const Ref<Task>& task);
  // What the player was reading or doing was taken away: the lesson comes again later, a task is back where
  // it was, the rest goes on. If the lesson let him go, none begins for a minute, and then only when
  // he is at rest.
  void PutOff(bool wasLetGo = false);
  // The player takes the reward of the present grade; `answered` follows, whatever the server says.
  void ClaimGrade(const Ref<AchievementTask>& achievement, std::function<void()> answered);
  // What a task has to say before and after a fight; `done` follows, at once when there is nothing to say.
  void ShowDungeonDialog(int dungeonID, bool isEnd, std::function<void()> done);
  int GetTagetDungeonID(int lastTagetDungeonID) const;  // where to fight next, or -1
  int 获得要抓的种族() const;                           // the race that a task asks to catch, or -1
  Ref<Task> GetFirst已接任务() const;                   // that is not done, or none
  bool Has能前往的已接任务() const;

  void Init();
  void Destroy();  // at log-out

 private:
  std::function<void()> putBack;  // the task that is being accepted or finished
  int offeredLevel = 0;           // of the player, when tasks were last offered; 0: away from home
  int restsUntil = 0;             // no lesson begins before; a moment of the server's, or 0
  void Refresh();
  void TaskCheck不可接();
  void Task激活可能的功能();
  void GuideTaskCheck不可接();
  void GuideTask激活可能的功能();
  void RefreshDungeonByGuide(const GuideTask& guideTask);
  void Logic();
  void FollowDay();
  void GuideTaskCheck已接();
  Ref<GuideTask> CurrentLesson() const;
  void LeaveLesson();
  void Task激活完成(const Ref<Task>& task);
  void Task结束完成(const Ref<Task>& task);
  void GuideTask开始结束(const Ref<GuideTask>& guideTask);
  void GuideTask结束完成(const Ref<GuideTask>& guideTask);
  template <class Condition, class... Given>
  void Tell(bool (Condition::*event)(Given...), std::type_identity_t<Given>... what);
  template <class Condition, class... Given>
  void TellAchievements(bool (Condition::*event)(Given...), std::type_identity_t<Given>... what);
};

}  // namespace game
