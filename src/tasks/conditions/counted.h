// Conditions that count what the features report. Each operation returns whether something changed.
#pragma once

#include <limits>

#include "tasks/conditions/argument.h"
#include "tasks/conditions/condition.h"

namespace game {

// Stops at its target.
class CountedCondition : public TaskCondition {
 public:
  // tagetCount belongs to the base class, so it can't be set in the initialiser list.
  explicit CountedCondition(int target) { tagetCount = target; }
  bool IsDone() override { return totalCount >= tagetCount; }
  BonDocument GetSaveData() const override { return BonDocument{{"totalCount", totalCount}}; }
  // The count is taken as saved, without cutting it to the target. If it stands above the target,
  // IsDone still holds and Add refuses more.
  void LoadFromData(const BonDocument& data) override { totalCount = data.GetInt("totalCount"); }

 protected:
  // Returns false once the target is reached; until then the count rises, but not past the target.
  bool Add(int count);
  String Progress(const char* text) const { return ConditionText(text, totalCount, tagetCount); }
};

// The inherited constructor takes the target, and each report counts as one.
class TaskCondition_AcceptTrade
    : public ConditionOf<TaskCondition::ConditionType::AcceptTrade, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool AccepTrade() { return Add(1); }
  String GetShowText() override { return Progress("Task.接受跑商请求MN"); }
};

class TaskCondition_Arena : public ConditionOf<TaskCondition::ConditionType::Arena, CountedCondition> {
 public:
  // The first number is the target, the second whether only wins count. "arena:5" asks for five
  // wins, because a missing second number reads as 1; "arena:5|0" asks for five fights with any
  // result.
  explicit TaskCondition_Arena(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(0)), needWin(numbers.Get(1, 1) >= 1) {}
  // With needWin set, a lost fight never reaches Add and so reports no change.
  bool Arena(int count, bool win) { return (win || !needWin) && Add(count); }
  String GetShowText() override { return Progress(needWin ? "Task.竞技场胜利MN" : "Task.发起竞技场挑战MN"); }
  const bool needWin;
};

class TaskCondition_Fragment : public ConditionOf<TaskCondition::ConditionType::Fragment, CountedCondition> {
 public:
  // Only the kind and the count of the amount are used; a level in the text has no effect.
  explicit TaskCondition_Fragment(const Amount& amount)
      : ConditionOf(amount.count), fragmentType(amount.kind) {}
  bool Fragment(int type, int count) { return (fragmentType < 0 || fragmentType == type) && Add(count); }
  // Overrides the saving of the parent, so this count isn't kept between games.
  BonDocument GetSaveData() const override { return nullptr; }
  const int fragmentType;
};

class TaskCondition_Play : public ConditionOf<TaskCondition::ConditionType::Play, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool Play() { return Add(1); }
  String GetShowText() override { return Progress("Task.玩游戏MN"); }
};

// Also done when nothing of the kind is left on the island.
class TaskCondition_RemoveObstacle
    : public ConditionOf<TaskCondition::ConditionType::RemoveObstacle, CountedCondition> {
 public:
  // "clear:1001|3" asks for three of kind 1001, and "clear:3" for three of any kind, which leaves
  // obstacleType at -1.
  explicit TaskCondition_RemoveObstacle(const Amount& amount)
      : ConditionOf(amount.count), obstacleType(amount.kind) {}
  // Counts removals as they are reported. IsDone looks at the island separately, so the goal can
  // be done while totalCount is still below the target.
  bool RemoveObstacle(int type, int count) {
    return (obstacleType < 0 || obstacleType == type) && Add(count);
  }
  bool IsDone() override;
  String GetShowText() override;
  const int obstacleType;
};

class TaskCondition_SMS : public ConditionOf<TaskCondition::ConditionType::SMS, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  // The caller gives the number, so one report can move the count by several; Add cuts what goes
  // past the target.
  bool SMS(int count) { return Add(count); }
  String GetShowText() override { return Progress("Task.短信邀请好友MN"); }
};

class TaskCondition_SNS : public ConditionOf<TaskCondition::ConditionType::SNS, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool SNS(int count) { return Add(count); }
  String GetShowText() override { return Progress("Task.分享MN"); }
};

class TaskCondition_Trade : public ConditionOf<TaskCondition::ConditionType::Trade, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool Trade(int count) { return Add(count); }
  String GetShowText() override { return Progress("Task.发起跑商MN"); }
};

class TaskCondition_TradeBeacc
    : public ConditionOf<TaskCondition::ConditionType::TradeBeacc, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool TradeBeacc(int count) { return Add(count); }
  String GetShowText() override { return Progress("Task.跑商被好友接待MN"); }
};

class TaskCondition_Train : public ConditionOf<TaskCondition::ConditionType::Train, CountedCondition> {
 public:
  // The type comes first here and the target second: "train:2|3" asks for type 2 three times, and
  // "train:2" for once.
  explicit TaskCondition_Train(const ConditionNumbers& numbers)
      : ConditionOf(numbers.Get(1, 1)), trainType(numbers.Get(0)) {}
  // The type must match exactly; there is no value that stands for any type.
  bool Train(int type, int count) { return type == trainType && Add(count); }
  String GetShowText() override;
  const int trainType;
};

// --- best values; lost when the game ends ---

class TaskCondition_ArenaRank : public ConditionOf<TaskCondition::ConditionType::ArenaRank> {
 public:
  // Keeps the best rank in curRank and leaves totalCount and tagetCount unused, since a smaller
  // rank is the better one and the usual comparison would be the wrong way round.
  explicit TaskCondition_ArenaRank(int rank) : tagetRank(rank) {}
  bool ArenaRank(int rank);
  bool IsDone() override { return curRank <= tagetRank; }
  String GetShowText() override { return ConditionText("Task.竞技场排名达到M", tagetRank); }
  const int tagetRank;
  // Starts at the worst possible rank, so the first real report is an improvement and the goal
  // isn't done before it.
  int curRank = std::numeric_limits<int>::max();
};

class TaskCondition_TradeBonus : public ConditionOf<TaskCondition::ConditionType::TradeBonus> {
 public:
  explicit TaskCondition_TradeBonus(int bonus) : tagetBonus(bonus) {}
  // Takes a bonus only if it beats the best so far and the target isn't reached yet. With a target
  // of 5, reports of 3, 2 and 6 leave 3, 3 and 6.
  bool TradeBonus(int bonus);
  bool IsDone() override { return curBonus >= tagetBonus; }
  String GetShowText() override { return ConditionText("Task.跑商增益达到M倍", tagetBonus); }
  const int tagetBonus;
  int curBonus = 0;
};

// Days in a row, counted in the servers' time zone. The first one counts 0.
class TaskCondition_Login : public ConditionOf<TaskCondition::ConditionType::Login, CountedCondition> {
 public:
  using ConditionOf::ConditionOf;
  bool Login();
  // The dates are saved in place of totalCount, which the next Login() works out from them again.
  BonDocument GetSaveData() const override {
    return BonDocument{{"firstDate", firstDate}, {"lastDate", lastDate}};
  }
  void LoadFromData(const BonDocument& data) override {
    firstDate = data.GetInt("firstDate");
    lastDate = data.GetInt("lastDate");
  }
  String GetShowText() override { return Progress("Task.每天登录MN"); }
  // Both are starts of days in steps of kDay. With 0 in both, the first login lies far more than a
  // day later and so begins a new row.
  int firstDate = 0, lastDate = 0;
};

// --- things that happen once; forgotten when the game ends ---

class OnceCondition : public TaskCondition {
 public:
  // No record is asked here; a subclass that can also tell from the records overrides this.
  bool IsDone() override { return happened_; }

 protected:
  // exchange hands back the old value, so the first call returns true and later ones false.
  bool Happen() { return !std::exchange(happened_, true); }

 private:
  // GetSaveData isn't overridden, so this is false again in a new game.
  bool happened_ = false;
};

class TaskCondition_Avatar : public ConditionOf<TaskCondition::ConditionType::Avatar, OnceCondition> {
 public:
  bool Avatar() { return Happen(); }
  String GetShowText() override { return ConditionText("Task.上传头像"); }
};

class TaskCondition_Graduate : public ConditionOf<TaskCondition::ConditionType::Graduate, OnceCondition> {
 public:
  bool Graduate() { return Happen(); }
  String GetShowText() override { return ConditionText("Task.师徒情深"); }
};

class TaskCondition_Rename : public ConditionOf<TaskCondition::ConditionType::Rename, OnceCondition> {
 public:
  bool Rename() { return Happen(); }
  String GetShowText() override { return ConditionText("Task.设置昵称"); }
};

class TaskCondition_Resex : public ConditionOf<TaskCondition::ConditionType::Resex, OnceCondition> {
 public:
  // Notes the report only; IsDone can be true without it, from the couple's record.
  bool Resex() { return Happen(); }
  bool IsDone() override;  // married players have chosen their sex
  String GetShowText() override { return ConditionText("Task.确认性别"); }
};

class TaskCondition_Tollvane : public ConditionOf<TaskCondition::ConditionType::Tollvane, OnceCondition> {
 public:
  bool Tollvane() { return Happen(); }
  String GetShowText() override { return ConditionText("Task.成为Tollvane会员"); }
};

}  // namespace game
