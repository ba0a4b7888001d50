// The goals of achievements. Each grade has a target of its own, while the progress carries on from grade to
// grade; what the features report counts beyond the target until the last grade is reached.
#pragma once

#include "data/seeds/tasks.h"
#include "tasks/conditions/argument.h"
#include "tasks/conditions/condition.h"

namespace game {

// Keeps the row of the table, because each new grade reads its own text from it. Subclasses
// compare totalCount with tagetCount and use amount to decide what counts.
class AchievementCondition : public TaskCondition {
 public:
  using Row = Ref<SD_MissionAchievement>;
  // The body runs after diff and amount have received their defaults, so the values read from the
  // row are the ones that stay.
  AchievementCondition(const Row& row, int grade) : achievement(row) { RefreshTagetCount(grade); }
  // Being final, it can safely be relied on by the constructor: no subclass can replace it with a
  // version that would be passed over there.
  void RefreshTagetCount(int grade) final;
  const Row achievement;
  int diff = 0;
  // Amount has no default constructor, so this holds the place until RefreshTagetCount overwrites
  // it.
  Amount amount{kAnyKind, 0};
};

// --- counted from the records ---

#define LIVE_ACHIEVEMENT(kind)                                                         \
  class TaskCondition_##kind                                                           \
      : public ConditionOf<TaskCondition::ConditionType::kind, AchievementCondition> { \
   public:                                                                             \
    using ConditionOf::ConditionOf;                                                    \
    int GetCount();                                                                    \
    bool IsDone() override { return GetCount() >= tagetCount; }                        \
    String GetShowText() override;                                                     \
  };
// The name given here forms both the class name and the enumerator, so it must exist in
// ConditionType. IsDone recounts on each call and stores the result in totalCount. Nothing is
// saved, since the records themselves hold the progress.
LIVE_ACHIEVEMENT(NewFriend)
LIVE_ACHIEVEMENT(NewGem)
LIVE_ACHIEVEMENT(NewHabitat)
LIVE_ACHIEVEMENT(NewPet)
LIVE_ACHIEVEMENT(NewPetOnce)
#undef LIVE_ACHIEVEMENT

// --- counted from reports ---

class CountedAchievement : public AchievementCondition {
 public:
  // The key of the saved count, and the text that tells it.
  CountedAchievement(const Row& row, int grade, const char* key, const char* text = "")
      : AchievementCondition(row, grade), key_(key), text_(text) {}
  // Compares the stored count only; unlike the conditions above, it looks nothing up, so it is as
  // fresh as the last report or load.
  bool IsDone() override { return totalCount >= tagetCount; }
  // The target is left out, as it comes from the row and the grade.
  BonDocument GetSaveData() const override { return BonDocument{{key_, totalCount}}; }
  void LoadFromData(const BonDocument& data) override { totalCount = data.GetInt(key_); }
  String GetShowText() override { return ConditionText(text_, totalCount, tagetCount); }

 protected:
  // Returns whether the count was taken; it refuses only at the last grade with the target
  // reached.
  bool Add(int count);

 private:
  // Both pointers are kept without a copy, so they must outlive the condition; the subclasses pass
  // string literals, which do.
  const char* key_;
  const char* text_;
};

class TaskCondition_NewClear
    : public ConditionOf<TaskCondition::ConditionType::NewClear, CountedAchievement> {
 public:
  TaskCondition_NewClear(const Row& row, int grade) : ConditionOf(row, grade, "newClear") {}
  // The kind is checked first, so another kind leaves the count untouched and returns false. A
  // negative kind accepts all of them.
  bool NewClear(int type, int count) { return (amount.kind < 0 || amount.kind == type) && Add(count); }
  String GetShowText() override;
};

class TaskCondition_NewAcceptTrade
    : public ConditionOf<TaskCondition::ConditionType::NewAcceptTrade, CountedAchievement> {
 public:
  TaskCondition_NewAcceptTrade(const Row& row, int grade)
      : ConditionOf(row, grade, "NewAcceptTrade", "Task.接受跑商请求MN") {}
  bool AccepTrade() { return Add(1); }
};

class TaskCondition_NewTrade
    : public ConditionOf<TaskCondition::ConditionType::NewTrade, CountedAchievement> {
 public:
  TaskCondition_NewTrade(const Row& row, int grade)
      : ConditionOf(row, grade, "NewTrade", "Task.发起跑商MN") {}
  bool NewTrade(int count) { return Add(count); }
};

class TaskCondition_NewTradeBeacc
    : public ConditionOf<TaskCondition::ConditionType::NewTradeBeacc, CountedAchievement> {
 public:
  // The key is spelt with a small b, unlike the class name. Saving and loading share it, so
  // changing it would leave counts saved under this spelling unread.
  TaskCondition_NewTradeBeacc(const Row& row, int grade)
      : ConditionOf(row, grade, "NewTradebeacc", "Task.跑商被好友接待MN") {}
  bool NewTradeBeacc(int count) { return Add(count); }
};

class TaskCondition_NewArena
    : public ConditionOf<TaskCondition::ConditionType::NewArena, CountedAchievement> {
 public:
  TaskCondition_NewArena(const Row& row, int grade)
      : ConditionOf(row, grade, "NewArena", "Task.竞技场胜利MN") {}
  // A lost fight adds nothing, whatever count is reported.
  bool NewArena(int count, bool win) { return win && Add(count); }
};

class TaskCondition_NewArenaL
    : public ConditionOf<TaskCondition::ConditionType::NewArenaL, CountedAchievement> {
 public:
  TaskCondition_NewArenaL(const Row& row, int grade) : ConditionOf(row, grade, "NewArenaL") {}
  // Replaces the count instead of adding to it: after 3, a report of 2 changes nothing and a
  // report of 5 makes it 5.
  bool NewArenaL(int rank);  // the best league so far
};

class TaskCondition_NewBreed
    : public ConditionOf<TaskCondition::ConditionType::NewBreed, CountedAchievement> {
 public:
  TaskCondition_NewBreed(const Row& row, int grade) : ConditionOf(row, grade, "NewBreed") {}
  bool NewBreed() { return Add(1); }
};

class TaskCondition_NewEscort
    : public ConditionOf<TaskCondition::ConditionType::NewEscort, CountedAchievement> {
 public:
  TaskCondition_NewEscort(const Row& row, int grade) : ConditionOf(row, grade, "NewEscort") {}
  bool NewEscort(int count) { return Add(count); }
};

class TaskCondition_NewRob : public ConditionOf<TaskCondition::ConditionType::NewRob, CountedAchievement> {
 public:
  TaskCondition_NewRob(const Row& row, int grade) : ConditionOf(row, grade, "NewRob") {}
  bool NewRob(int count) { return Add(count); }
};

class TaskCondition_NewMine : public ConditionOf<TaskCondition::ConditionType::NewMine, CountedAchievement> {
 public:
  TaskCondition_NewMine(const Row& row, int grade) : ConditionOf(row, grade, "NewMine") {}
  bool NewMine(int count) { return Add(count); }
};

}  // namespace game
