// How tasks begin and end. Each flow is a chain of things that the player reads and taps away; meanwhile
// nothing else begins or ends.
#include "core/calendar.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/guide_mission.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "res/res2.h"
#include "tasks/conditions/live.h"
#include "tasks/model/achievement.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"
#include "tasks/screens/task_message_box.h"
#include "ui/boxes/info_box.h"
#include "village/editing/create.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"
#include "village/village_ui.h"

namespace game {

// The server grants the rewards in its answer.
static void SendFinished(const String& features, int id) {
  Ask(New<UL_villagecp_mission_finishMission>(features, id, 0),
      [](GameCmdContext& ctx) { GD_Role::AddChangeExp(ctx.response); });
}

// --- the player accepts a task ---

void TaskManager::Task开始激活(const Ref<Task>& task) {
  // A running lesson holds check已接Enable at false, which would refuse the task below, so the
  // lesson is asked to give way first.
  LeaveLesson();
  // Remove fails for a task that isn't on offer, so a second tap on the same task starts nothing.
  if (!check已接Enable || !tasks_可接.Remove(task)) return;
  check已接Enable = false;
  // The task is in no list while its actions run. PutOff calls this to return it if the chain is
  // broken off.
  putBack = [this, task] { tasks_可接.Add(task); };
  RunActions(task, task->activationActions, [self = Ref(this), task] { self->Task激活完成(task); });
}

void TaskManager::Task激活完成(const Ref<Task>& task) {
  // The task is about to join the accepted ones; a putBack left over would later offer it a second
  // time.
  putBack = {};
  task->changed = task->isNew = true;
  tasks_已接.Add(task);
  task->OpenDungeon(false);
  // The gate opens in the box's callback and not before, so nothing else begins while the player
  // reads.
  TaskMessageBox::Show接受任务(task, [self = Ref(this)] {
    self->check已接Enable = true;
    self->TaskCheckProgress();
  });
}

// --- a task is done ---

void TaskManager::TaskCheck已接() {
  if (!check已接Enable) return;
  TaskCheckProgress();
  // The level has changed since tasks were last offered, which may open new ones and outdates the
  // level goal.
  if (offeredLevel != TaskCondition_UserLevel::LevelAtHome()) TaskCheck不可接();
  for (const Ref<Task>& task : tasks_已接) {
    // The level goal has no ending of its own: TaskCheck不可接 takes it away and makes it anew. The
    // return matters too, since ending a task changes the list being walked.
    if (task->id != Task::kLevelGoal && task->IsDone()) return Task开始结束(task);
  }
}

void TaskManager::Task开始结束(const Ref<Task>& done) {
  Ref<Task> task = done;  // `done` may refer to the list's entry
  check已接Enable = false;
  tasks_已接.Remove(task);
  putBack = [this, task] { tasks_已接.Add(task); };
  Effect_BuildingCreate::CreateCancel(false);
  // The callback holds a Ref to the manager, which keeps it alive until the player has tapped
  // through the chain.
  auto finish = [self = Ref(this), task] { self->Task结束完成(task); };
  auto isReward = [](const TaskAction& action) {
    return action.Type() != TaskAction::ActionType::对话 && action.Type() != TaskAction::ActionType::激活;
  };
  // For a task given up, dialogues and activations are skipped and the other actions still run.
  // The plus turns the lambda into a plain function pointer, so that it and nullptr can share one
  // conditional.
  TaskMessageBox::Show完成任务(
      task, [=] { RunActions(task, task->finishActions, finish, task->giveUp ? +isReward : nullptr); });
}

void TaskManager::Task结束完成(const Ref<Task>& task) {
  putBack = {};
  // The server is told, and the history grows, once per id. The history keeps the highest id
  // first, the order in which Refresh builds it.
  if (!Has(tasks_历史, task->id)) {
    SendFinished(task->GetTaskEnableString(), task->id);
    tasks_历史.Add(task);
    tasks_历史.Sort([](const auto& a, const auto& b) { return a->id > b->id; });
  }
  // The finished task may be what others were waiting for, in both kinds of lists. The gate opens
  // after they are sorted.
  TaskCheck不可接();
  GuideTaskCheck不可接();
  check已接Enable = true;
}

// --- a lesson of the guide begins when its conditions are met, and ends after its last step ---

void TaskManager::GuideTaskCheck已接() {
  if (!check已接Enable) return;
  // After a lesson was let go, the next one waits for the pause to pass and for the village to be
  // at rest. With restsUntil at 0 neither is asked.
  if (restsUntil != 0 && (IsPause(restsUntil, kMinute) || !VillageUI::IsAtRest())) return;
  for (const Ref<GuideTask>& task : guideTasks_已接) {
    if (task->CanBegin()) return GuideTask开始结束(task);
  }
}

static void SetCurGuideMID(int id) {
  LogInfo("guideTask ID : ===============>", id);
  MainData::role->curGuideMID = id;
}

void TaskManager::GuideTask开始结束(const Ref<GuideTask>& done) {
  Ref<GuideTask> task = done;
  check已接Enable = false;
  restsUntil = 0;
  PopMenu::CloseForgotten();
  // CurrentLesson finds the running lesson by this id, so it must be set before the steps run. It
  // goes back to 0, meaning no lesson, before the lesson is filed as finished.
  SetCurGuideMID(task->id);
  RunActions(task, task->finishActions, [self = Ref(this), task] {
    SetCurGuideMID(0);
    self->GuideTask结束完成(task);
  });
}

Ref<GuideTask> TaskManager::CurrentLesson() const {
  const auto& open = guideTasks_已接.Data();
  auto found =
      std::ranges::find_if(open, [](const auto& task) { return task->id == MainData::role->curGuideMID; });
  return found == open.end() ? nullptr : *found;
}

void TaskManager::PutOff(bool wasLetGo) {
  // Breaks off whatever chain is running, lesson or task. The lesson must be looked up before its
  // id is cleared below.
  if (Ref<GuideTask> lesson = CurrentLesson()) lesson->PutOff();
  if (wasLetGo) restsUntil = MainData::ServerTimeInt() + kMinute;
  SetCurGuideMID(0);
  // A task returns to the list it was taken from. The exchange empties putBack, so a second call
  // can't add the task twice.
  if (auto back = std::exchange(putBack, {})) back();
  check已接Enable = true;
}

// What the player chooses comes first.
void TaskManager::LeaveLesson() {
  Ref<GuideTask> lesson = CurrentLesson();
  if (!lesson) return;
  // The steps are told to give way; the lesson itself stays in its list.
  for (const auto& action : lesson->finishActions) action->GiveWay();
}

int GetCurGuideMID() {
  GD_Role& me = *MainData::role;
  // Without a running lesson the first accepted task stands in, and 0 means that there is neither.
  if (me.curGuideMID != 0) return me.curGuideMID;
  const List<Ref<Task>>& accepted = me.TaskManager()->tasks_已接;
  return accepted.Count() > 0 ? accepted[0]->id : 0;
}

void TaskManager::GuideTask结束完成(const Ref<GuideTask>& task) {
  // A lesson stays among the accepted ones while its steps run, unlike a task, so it needs no
  // putBack and leaves the list here.
  guideTasks_已接.Remove(task);
  if (!Has(guideTasks_历史, task->id)) {
    SendFinished(task->GetTaskEnableString(), task->id);
    LogInfo("GuideTask结束完成:", task->id);
    guideTasks_历史.Add(task);
  }
  GuideTaskCheck不可接();
  TaskCheck不可接();
  check已接Enable = true;
}

// --- achievements ---

void TaskManager::AchievementTaskCheck已接() {
  hasNewAchievement = false;
  for (const Ref<AchievementTask>& task : achievementTasks_已接) {
    // Marks the achievement and raises the flag for the whole list in one go. Claimed ones are
    // passed over, so they don't raise it again.
    if (!task->is已领取 && task->IsDone()) task->is已达成 = hasNewAchievement = true;
  }
}

void TaskManager::ClaimGrade(const Ref<AchievementTask>& achievement, std::function<void()> answered) {
  auto done = [self = Ref(this), achievement, answered](GameCmdContext& ctx) {
    // Only code 0 brings the reward and the next grade; on any other answer the achievement stays
    // as it was and can be claimed again.
    if (ctx.code == 0) {
      GD_Role::AddChangeExp(ctx.response);
      achievement->NextGrade();
      // Remove answers whether the achievement was still in the list, so a second answer can't put
      // it into the history twice.
      if (achievement->diff == AchievementTask::kAllClaimed &&
          self->achievementTasks_已接.Remove(achievement))
        self->achievementTasks_历史.Insert(0, achievement);
      // The next grade may already be reached by what was counted so far.
      self->AchievementTaskCheck已接();
    }
    answered();
  };
  // AnyReply lets a refusal through to the callback as well, so that answered runs and the caller
  // can stop waiting.
  Ask(New<UL_villagecp_mission_finishMission>(nullptr, achievement->id, achievement->diff), done,
      {.on = On::AnyReply});
}

// --- every frame ---

void TaskManager::Logic() {
  if (MainData::loginState != MainData::LoginState::已经登录) return;
  TaskCheckProgress();  // whichever window is open
  // Midnight, or the end of the game, may have taken the island, but answers still come.
  bool isIslandLeft =
      !FarmWorldView::instance || MainData::跨天状态 >= MainData::跨天状态Enum::跨天状态_等待切换窗体;
  if (!isIslandLeft) GuideTaskCheck已接();
  if (MainData::role->Enable()->每日目标()->Enabled()) MainData::sd_allseeds()->DailyTarget()->Logic();
  FollowDay();
}

// The tasks' part in what happens at midnight: see village/village_ui.h.
void TaskManager::FollowDay() {
  using Day = MainData::跨天状态Enum;
  // A reference, so each assignment below moves the shared state. One call takes at most one step,
  // and the call after the scene was loaded brings the day back to normal.
  Day& day = MainData::跨天状态;
  if (day == Day::跨天状态_正常 && MainData::ServerTimeInt() > MainData::EndOfTodayInt()) {
    day = Day::跨天状态_等待指令发送;
  } else if (day == Day::跨天状态_等待跨天完成) {
    day = Day::跨天状态_正常;
    Progress_Login();
    InfoBox::Show(Lng::GetText("Main.跨天更新"), 3,
                  InfoBox::BgColor::红);  // the old island took all panels along
  } else if (day == Day::跨天状态_等待切换窗体) {
    // Set before the load, so that the next call doesn't load the village again.
    day = Day::跨天状态_等待跨天完成;
    Res2::LoadLevel("Scenes/Village.scene");
  }
}

}  // namespace game
