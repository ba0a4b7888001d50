// Conditions that are met in the dungeons.
#pragma once

#include <vector>

#include "tasks/conditions/counted.h"
#include "tasks/conditions/live.h"

namespace game {

// For the dungeon screens, which lead the player to the right one.
class ITaskCondition_Dungeon {
 public:
  virtual ~ITaskCondition_Dungeon() = default;
  virtual int GetCurDungeonID() const = 0;  // where to fight next
  virtual bool IsDone() = 0;
};

// One dungeon after the other. A victory in a later one counts for those before it; the last one may ask for
// a defeat.
class TaskCondition_Dungeon : public ConditionOf<TaskCondition::ConditionType::Dungeon>,
                              public ITaskCondition_Dungeon {
 public:
  TaskCondition_Dungeon(std::string_view list, int difficulty);
  bool Dungeon(int dungeonID, bool win, int difficulty);
  bool IsDone() override { return step >= int(items.size()); }
  int GetCurDungeonID() const override { return items.at(size_t(step)); }
  int GetTagetDungeonID(int lastTagetDungeonID);  // where to go on after that one, or -1
  int LastDungeonID() const { return items.empty() ? -1 : items.back(); }
  void OpenDungeon(bool finished) const;  // all up to the present one
  BonDocument GetSaveData() const override { return BonDocument{{"step", step}}; }
  void LoadFromData(const BonDocument& data) override { step = data.GetInt("step"); }
  String GetShowText() override { return ""; }

  bool needWin = true;
  std::vector<int> items;
  int step = 0;
  const int diff;
};

class TaskCondition_Monster : public ConditionOf<TaskCondition::ConditionType::Monster, CountedCondition>,
                              public ITaskCondition_Dungeon {
 public:
  explicit TaskCondition_Monster(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(2)), dungeonID(numbers.Get(0)), monsterType(numbers.Get(1)) {}
  bool Monster(int dungeon, int type, int count) {
    return dungeon == dungeonID && type == monsterType && Add(count);
  }
  bool IsDone() override { return ConditionOf::IsDone(); }
  int GetCurDungeonID() const override { return dungeonID; }
  int GetTagetDungeonID(int lastTagetDungeonID) {
    return dungeonID == lastTagetDungeonID && !IsDone() ? dungeonID : -1;
  }
  String GetShowText() override;
  const int dungeonID, monsterType;
};

class TaskCondition_GiftStuff : public ConditionOf<TaskCondition::ConditionType::GiftStuff, LiveCondition>,
                                public ITaskCondition_Dungeon {
 public:
  explicit TaskCondition_GiftStuff(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(1)), giftStuffType(numbers.Get(0)) {}
  bool IsDone() override { return ConditionOf::IsDone(); }
  int GetTagetDungeonID() const;  // the dungeon that drops it, or -1
  int GetCurDungeonID() const override { return GetTagetDungeonID(); }
  String GetShowText() override;
  const int giftStuffType;

 protected:
  int CountAll() const override;
};

}  // namespace game
