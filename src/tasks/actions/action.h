// One effect of a task, a step of the guide or an achievement: something is said, a reward is shown, a
// feature opens. They run one after the other; each calls back when the next may start.
//
// The server grants the rewards once it hears that the task is finished. An action only shows them.
#pragma once

#include <functional>
#include <vector>

#include "core/game.h"
#include "engine/object/object.h"
#include "engine/object/string.h"

namespace game {

class EnableInfo;

class TaskAction : public Object {
 public:
  using Callback = std::function<void()>;
  enum class ActionType {
    对话,
    送经验,
    送金币,
    送粮食,
    送钻石,
    送体力,
    送声望,
    送精灵球,
    送怪兽,
    送橙钻,
    激活,
    激活TM,
    移动镜头,
    InputName,
    Message,
    Guide,
    送材料,
    送魔晶,
    送宝石结晶
  };

  // From "gold:100"; none when it is unknown.
  static Ref<TaskAction> Create(const String& script);
  // For one grade of an achievement, from "Diamond:5|10|20|30|50".
  static Ref<TaskAction> Create(const String& script, int diff);

  void Run(const Callback& callBack_done) {
    isDone = true;
    Action(callBack_done);
  }
  virtual ActionType Type() const = 0;
  virtual String GetShowText() const { return {}; }  // the line of a reward; none for no line
  virtual void EnableFunction() const {}             // unlocks the feature without telling the player
  virtual bool IsReady(int /*waited*/) const { return true; }  // after this many seconds of waiting
  virtual void GiveWay() {}  // if it runs and leads a player who is free, it leaves; the lesson is put off
  bool isDone = false;       // from the moment it starts

 protected:
  virtual void Action(const Callback& callBack_done) = 0;
};

class TaskAction_Dialog : public TaskAction {
 public:
  explicit TaskAction_Dialog(String text) : script(std::move(text)) {}
  ActionType Type() const override { return ActionType::对话; }

 protected:
  void Action(const Callback& callBack_done) override;

 private:
  const String script;
};

class TaskAction_Enable : public TaskAction {
 public:
  explicit TaskAction_Enable(Ref<EnableInfo> feature);
  ~TaskAction_Enable() override;
  static Ref<TaskAction> CreateTaskAction_Enable(const String& name);  // none for an unknown feature
  ActionType Type() const override { return ActionType::激活; }
  String GetShowText() const override;
  void EnableFunction() const override;
  const Ref<EnableInfo> enableInfo;

 protected:
  void Action(const Callback& callBack_done) override;
};

// A treasure map.
class TaskAction_EnableTM : public TaskAction {
 public:
  explicit TaskAction_EnableTM(int id) : tmID(id) {}
  ActionType Type() const override { return ActionType::激活TM; }
  String GetShowText() const override;
  void EnableFunction() const override;

 protected:
  void Action(const Callback& callBack_done) override;

 private:
  const int tmID;
};

using TaskActions = std::vector<Ref<TaskAction>>;

// Runs those that have not run yet, but for the `skipped` ones; then calls `done`. `owner` keeps them alive.
void RunActions(const Ref<Object>& owner, const TaskActions& actions, const TaskAction::Callback& done,
                bool (*isSkipped)(const TaskAction&) = nullptr);
void AddRewards(TaskActions& actions, const String& scripts);  // "gold:100;exp:30"
void AddAction(TaskActions& actions, Ref<TaskAction> action);  // unless it is none
String JoinFeatures(const TaskActions& actions);               // ids of the features they open, or none
String JoinRewards(const TaskActions& actions, const char* separator);

}  // namespace game
