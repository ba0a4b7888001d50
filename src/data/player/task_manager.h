// What the player is asked to do: tasks, steps of the guide, achievements, each in the list of its state.
//
// Whatever the player does, its feature reports once the server has confirmed it:
//
//   MainData::role->TaskManager()->Progress_Trade(3);
//
// A report never fails and needs no check. Everything here is defined in src/tasks.
#pragma once

#include <functional>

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
  void Progress_Build();
  void Progress_Crystal();
  void Progress_Dungeon(int dungeonID, bool win, int diff);
  void Progress_Fragment(int type, int count);
  void Progress_Friend();
  void Progress_Gem();
  void Progress_GemQuality();
  void Progress_GiftStuff();
  void Progress_Graduate();
  void Progress_Habitat();
  void Progress_Tollvane();
  void Progress_Login();
  void Progress_Monster(int dungeonID, int monsterType, int count);
  void Progress_MentorMorality();
  void Progress_Pet();
  void Progress_PetFamily();
  void Progress_PetOnce();
  void Progress_Play();
  void Progress_Radar();
  void Progress_RemoveObstacle(int type, int count);
  void Progress_Rename();
  void Progress_Resex();
  void Progress_Reputation();
  void Progress_SMS(int count);
  void Progress_SNS(int count);
  void Progress_Task();
  void Progress_Trade(int count);
  void Progress_TradeBeacc(int count);
  void Progress_TradeBonus(int bonus);
  void Progress_Train(int type, int count);
  void Progress_UserLevel();
  void Progress_Vip();
  void Progress_NewGuild();
  // For achievements alone.
  void Progress_NewClear(int type, int count);
  void Progress_NewFriend();
  void Progress_NewHabitat();
  void Progress_NewAccepTrade();
  void Progress_NewTrade(int count);
  void Progress_NewTradeBeacc(int count);
  void Progress_NewGem();
  void Progress_NewArena(int count, bool win);
  void Progress_NewArenaL(int rank);
  void Progress_NewPet();
  void Progress_NewPetOnce();
  void Progress_NewBreed();
  void Progress_NewEscort(int count);
  void Progress_NewRob(int count);
  void Progress_NewMine(int count);

  // --- for screens ---
  void TaskCheckProgress();  // sends what has changed
  void TaskCheck已接();      // completes the first task that is done; the main screen asks now and then
  void AchievementTaskCheck已接();
  bool hasNewAchievement = false;  // one waits for its reward
  // What a task has to say before and after a fight; `done` follows, at once when there is nothing to say.
  void ShowDungeonDialog(int dungeonID, bool isEnd, std::function<void()> done);
  int GetTagetDungeonID(int lastTagetDungeonID) const;  // where to fight next, or -1
  int 获得要抓的种族() const;                           // the race that a task asks to catch, or -1
};

}  // namespace game
