// One goal of a task, a step of the guide or an achievement, or what must be done before a task is offered.
//
// It is made from a short text of the tables, such as "building:4001|3". Whenever it is asked, it reads what
// the records show; the rest it counts from what the features report (see TaskManager).
#pragma once

#include "core/bon/bon.h"
#include "core/game.h"

namespace game {

class SD_MissionAchievement;

class TaskCondition : public Object {
 public:
  enum class ConditionType {
    AcceptTrade,
    Arena,
    ArenaRank,
    Avatar,
    Build,
    Crystal,
    Dungeon,
    Enable,
    Formation,
    Fragment,
    Friend,
    Gem,
    GemQuality,
    GiftStuff,
    Graduate,
    Habitat,
    Tollvane,
    Login,
    Monster,
    MentorMorality,
    Pet,
    PetFamily,
    PetGift,
    PetGiftColor,
    PetOnce,
    Play,
    Radar,
    RemoveObstacle,
    Rename,
    Reputation,
    SMS,
    SNS,
    Task,
    TaskActived,
    Trade,
    TradeBeacc,
    TradeBonus,
    Train,
    UserLevel,
    Vip,
    Resex,
    SecurityCode,
    GateClean,
    Unknown,
    PetUpStar,
    NewClear,
    NewFriend,
    NewHabitat,
    NewAcceptTrade,
    NewTrade,
    NewTradeBeacc,
    NewGem,
    NewArena,
    NewArenaL,
    NewPet,
    NewPetOnce,
    NewBreed,
    NewEscort,
    NewRob,
    NewMine,
    NewGuild
  };
  static constexpr int diffMax = 5;  // grades of an achievement

  // An unknown text gives a condition that is never done.
  static Ref<TaskCondition> Create(const String& script);
  static Ref<TaskCondition> CreateAchievement(const Ref<SD_MissionAchievement>& achievement, int diff);

  int tagetCount = 0, totalCount = 0;

  virtual ConditionType Type() const = 0;
  virtual bool IsDone() = 0;
  virtual BonDocument GetSaveData() const { return nullptr; }  // none: nothing to save
  virtual void LoadFromData(const BonDocument&) {}
  virtual void RefreshTagetCount(int /*diff*/) {}  // an achievement reached its next grade
  virtual String GetShowText() { return {}; }      // for the task's card; none for no line
};

template <TaskCondition::ConditionType kKind, class Parent = TaskCondition>
class ConditionOf : public Parent {
 public:
  using Parent::Parent;
  TaskCondition::ConditionType Type() const override { return kKind; }
};

class TaskCondition_Unknown : public ConditionOf<TaskCondition::ConditionType::Unknown> {
 public:
  bool IsDone() override { return false; }
  String GetShowText() override;
};

}  // namespace game
