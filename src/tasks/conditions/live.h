// Conditions that read the player's records whenever they are asked, and keep nothing.
#pragma once

#include "tasks/conditions/argument.h"
#include "tasks/conditions/condition.h"

namespace game {

class EnableInfo;

// How many of something the player has; never more than asked for.
class LiveCondition : public TaskCondition {
 public:
  // tagetCount is inherited, so it can only be assigned in the body, not in the initializer list.
  explicit LiveCondition(int target) { tagetCount = target; }
  // The cap does no harm here: the smaller of target and count reaches the target exactly when the
  // count does. A target of 0 is met as soon as it is asked with nothing held.
  bool IsDone() override { return GetCount() >= tagetCount; }
  int GetCount() const;

 protected:
  // The full number, without the cap. An override must not call GetCount, which calls it in turn.
  virtual int CountAll() const = 0;
  // "text 2/3", with or without the blank.
  String WithCount(const String& text, const char* blank = " ") const;
};

// Declares a condition whose one setting is the target, taken by the inherited constructor. The
// name must also be a member of ConditionType, and each use needs its own definitions of
// GetShowText and CountAll in a source file.
#define LIVE_CONDITION(kind)                                                                           \
  class TaskCondition_##kind : public ConditionOf<TaskCondition::ConditionType::kind, LiveCondition> { \
   public:                                                                                             \
    using ConditionOf::ConditionOf;                                                                    \
    String GetShowText() override;                                                                     \
                                                                                                       \
   protected:                                                                                          \
    int CountAll() const override;                                                                     \
  };
// Formation and PetOnce are defined in live_pets.cpp, the others of this list in live.cpp.
LIVE_CONDITION(Crystal)
LIVE_CONDITION(Formation)
LIVE_CONDITION(Friend)
LIVE_CONDITION(MentorMorality)
LIVE_CONDITION(PetOnce)
LIVE_CONDITION(Radar)
LIVE_CONDITION(Vip)
#undef LIVE_CONDITION

// Of one kind, or any.
class LiveAmountCondition : public LiveCondition {
 public:
  // The wanted count becomes the target, while amount keeps the kind and level by which CountAll
  // picks the records. Three gems of level 5 thus give a target of 3 and a filter on level 5.
  explicit LiveAmountCondition(const Amount& wanted) : LiveCondition(wanted.count), amount(wanted) {}
  const Amount amount;
};

class TaskCondition_Build : public ConditionOf<TaskCondition::ConditionType::Build, LiveAmountCondition> {
 public:
  explicit TaskCondition_Build(const ConditionNumbers& numbers);
  String GetShowText() override;
  void AutoGoto() const;  // to the shop, or to the building that should grow

 protected:
  int CountAll() const override;
};

// The counting is static, so that it can be done for an Amount without building a condition;
// CountAll only passes its own amount on.
class TaskCondition_Gem : public ConditionOf<TaskCondition::ConditionType::Gem, LiveAmountCondition> {
 public:
  using ConditionOf::ConditionOf;
  String GetShowText() override;
  static int Count(const Amount& amount);

 protected:
  int CountAll() const override { return Count(amount); }
};

class TaskCondition_Habitat : public ConditionOf<TaskCondition::ConditionType::Habitat, LiveAmountCondition> {
 public:
  using ConditionOf::ConditionOf;
  String GetShowText() override;
  static int Count(const Amount& amount);

 protected:
  int CountAll() const override { return Count(amount); }
};

// One pet record can stand for several copies, so CountAll adds up copies and not records. Name is
// static and gives the wanted pet without the progress.
class TaskCondition_Pet : public ConditionOf<TaskCondition::ConditionType::Pet, LiveAmountCondition> {
 public:
  using ConditionOf::ConditionOf;
  String GetShowText() override;
  static String Name(const Amount& amount);

 protected:
  int CountAll() const override;
};

// The first number is the quality and the second how many gems: 4 and 2 ask for two gems of
// quality 4.
class TaskCondition_GemQuality : public ConditionOf<TaskCondition::ConditionType::GemQuality, LiveCondition> {
 public:
  explicit TaskCondition_GemQuality(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(1, 1)), gemQuality(numbers.Get(0)) {}
  String GetShowText() override;
  const int gemQuality;

 protected:
  int CountAll() const override;
};

// The first number is the family and the second how many pets of it: 7 and 3 ask for three pets of
// family 7.
class TaskCondition_PetFamily : public ConditionOf<TaskCondition::ConditionType::PetFamily, LiveCondition> {
 public:
  explicit TaskCondition_PetFamily(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(1)), petFamilyType(numbers.Get(0)) {}
  String GetShowText() override;
  const int petFamilyType;

 protected:
  int CountAll() const override;
};

// Enough pets with enough talents of a level, or of a colour.
class TaskCondition_PetGift : public ConditionOf<TaskCondition::ConditionType::PetGift> {
 public:
  // The numbers are pets, talents for each pet, and level. With 2, 3 and 10, two pets of level 10
  // or more must each have three talents of level 10 or more. The first two count as 1 when they
  // are lower.
  explicit TaskCondition_PetGift(const ConditionNumbers& wanted) : numbers(wanted) {}
  bool IsDone() override;
  String GetShowText() override { return ""; }
  const ConditionNumbers numbers;
};
// The numbers are read as for PetGift, but the third is the lowest colour of a talent, and the
// pet's own level does not matter.
class TaskCondition_PetGiftColor : public ConditionOf<TaskCondition::ConditionType::PetGiftColor> {
 public:
  explicit TaskCondition_PetGiftColor(const ConditionNumbers& wanted) : numbers(wanted) {}
  bool IsDone() override;
  String GetShowText() override { return ""; }
  const ConditionNumbers numbers;
};

// Enough spare copies for another star.
class TaskCondition_PetUpStar : public ConditionOf<TaskCondition::ConditionType::PetUpStar> {
 public:
  // A pId below 1 stands for any pet.
  explicit TaskCondition_PetUpStar(const ConditionNumbers& numbers)
      : pId(numbers.Get(0)), petUpStarLv(numbers.Get(1)) {}
  bool IsDone() override { return GetStarLevel(); }
  // Answers yes or no, not a level: whether some fitting pet has the copies that its next star
  // costs.
  bool GetStarLevel() const;
  String GetShowText() override;
  const int pId, petUpStarLv;
};

// Only while the village is shown: nobody is called away from a fight.
class TaskCondition_UserLevel : public ConditionOf<TaskCondition::ConditionType::UserLevel> {
 public:
  // The level has a field of its own, since this condition compares it directly and has no count
  // to cap.
  explicit TaskCondition_UserLevel(int level) : tagetLevel(level) {}
  // Static, so the level can be asked for without a condition.
  static int LevelAtHome();  // 0 while the player is away: then no level is noticed
  bool IsDone() override;
  String GetShowText() override { return ConditionText("Task.主角等级达到M", tagetLevel); }
  const int tagetLevel;
};

// Never done; no task of the tables asks for it.
class TaskCondition_Reputation : public ConditionOf<TaskCondition::ConditionType::Reputation> {
 public:
  explicit TaskCondition_Reputation(int target) { tagetCount = target; }
  bool IsDone() override { return false; }
  String GetShowText() override { return ConditionText("Task.声望达到M", tagetCount); }
};

class TaskCondition_Enable : public ConditionOf<TaskCondition::ConditionType::Enable> {
 public:
  // The name is looked up once, here, so the role must be loaded before the condition is built.
  // IsDone then asks the feature itself each time, so one that opens later is noticed by the same
  // object.
  explicit TaskCondition_Enable(const String& name);
  bool IsDone() override;
  String GetShowText() override;

 private:
  Ref<EnableInfo> enableInfo;  // none for an unknown feature: never done
};

// This one and the next two take no argument: each asks the role a single question, and there is
// no progress to show.
class TaskCondition_SecurityCode : public ConditionOf<TaskCondition::ConditionType::SecurityCode> {
 public:
  bool IsDone() override;
  String GetShowText() override { return ConditionText("UI.设置安全码"); }
};
class TaskCondition_GateClean : public ConditionOf<TaskCondition::ConditionType::GateClean> {
 public:
  bool IsDone() override;
  String GetShowText() override { return ConditionText("Sky.通过试炼"); }
};
class TaskCondition_NewGuild : public ConditionOf<TaskCondition::ConditionType::NewGuild> {
 public:
  bool IsDone() override;
  String GetShowText() override { return ConditionText("Task.加入一个公会"); }
};

// --- other tasks ---

class TaskCondition_Task : public ConditionOf<TaskCondition::ConditionType::Task> {
 public:
  // Ids below 60000 are looked up among the role's past tasks, 60000 to 60999 among the past
  // lessons, and from 61000 on the answer is yes without a lookup. So 60500 needs an entry in the
  // lessons' list, while 61000 is done at once.
  explicit TaskCondition_Task(int id) : taskID(id) {}
  bool IsDone() override;
  String GetShowText() override { return ConditionText("Task.完成任务M", taskID); }
  const int taskID;
};
// Differs from TaskCondition_Task only for ids below 60000, which are looked up among the accepted
// tasks. For a lesson both read the same list and give the same answer.
class TaskCondition_TaskActived : public ConditionOf<TaskCondition::ConditionType::TaskActived> {
 public:
  explicit TaskCondition_TaskActived(int id) : taskID(id) {}
  bool IsDone() override;
  String GetShowText() override { return ConditionText("Task.接受任务M", taskID); }
  const int taskID;
};

}  // namespace game
