// Which tasks there are, and which list each belongs to.
#include "data/player/task_manager.h"

#include <map>
#include <set>

#include "core/main_data.h"
#include "core/text/split.h"
#include "core/updater.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "engine/log.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "tasks/conditions/live.h"
#include "tasks/model/achievement.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"

namespace game {

// The first reader of a list must find the manager: the lessons ask for it while they are made.
const Ref<TaskManager>& GD_Role::TaskManager() {
  if (!taskManager_) {
    taskManager_ = New<::game::TaskManager>();
    // Init runs after the pointer is stored, so a call from within it gets this manager and
    // doesn't make another.
    taskManager_->Init();
  }
  return taskManager_;
}

void TaskManager::Init() {
  // The lists must exist before anything is sorted or filed, even if there are no seeds to fill
  // them.
  for (auto* list : {&tasks, &tasks_不可接, &tasks_可接, &tasks_已接, &tasks_历史}) list->Ensure();
  for (auto* list : {&guideTasks, &guideTasks_不可接, &guideTasks_已接, &guideTasks_历史}) list->Ensure();
  for (auto* list : {&achievementTasks, &achievementTasks_已接, &achievementTasks_历史}) list->Ensure();
  if (Ref<SD_Mission> seeds = MainData::sd_allseeds()->Mission()) {
    for (const auto& row : seeds->Mission) tasks.Add(New<Task>(*row));
    std::vector<int> enableDunIds;
    for (const auto& row : seeds->MissionGuide) guideTasks.Add(New<GuideTask>(*row, enableDunIds));
    // Each achievement starts at grade 1; Refresh raises those of which grades were already taken.
    for (const auto& row : seeds->MissionAchievement) achievementTasks.Add(New<AchievementTask>(row, 1));
  }
  // Rising ids matter to Refresh: it inserts finished tasks at the front, which leaves the history
  // with the highest id first.
  tasks.Sort([](const auto& a, const auto& b) { return a->id < b->id; });
  achievementTasks.Sort([](const auto& a, const auto& b) { return a->index < b->index; });
  // The lists are filed before the gate opens and before Logic is hooked to the update, so no
  // frame sees them half done.
  Refresh();
  check已接Enable = true;
  Updater::Instance()->OnPreUpdate.Add({this, &TaskManager::Logic});
}

void TaskManager::Destroy() {
  // Undoes the hook made in Init, so that no update calls a manager that is gone.
  Updater::Instance()->OnPreUpdate.Remove({this, &TaskManager::Logic});
}

// --- the state that came with the login ---

void TaskManager::Refresh() {
  constexpr int kFirstAchievement = 61000;
  // A player without a record is treated as one who has finished nothing and has nothing running.
  auto mission = MainData::role->myMission ? MainData::role->myMission : New<TD_Mission>();
  std::set<int> finished;
  std::map<int, int> grades;  // taken, by achievement
  for (std::string_view entry : SplitFilled(mission->finished, ',')) {
    auto parts = Split(entry, ':');
    // Entries are an id, or id:grade for achievements. From 50001,61003:1,61003:2 task 50001 is
    // finished and achievement 61003 has grade 2, as the highest one counts. An achievement
    // without a grade is ignored.
    int id = ParseInt(parts[0]).value_or(0);
    if (id < kFirstAchievement)
      finished.insert(id);
    else if (parts.size() > 1)
      grades[id] = std::max(grades[id], ParseInt(parts[1]).value_or(0));
  }
  std::map<int, Ref<TD_MissionRunning>> running;
  for (const auto& record : mission->runing) running[record->mId] = record;

  for (const Ref<Task>& task : tasks) {
    // Finished is asked first, so a task that is also listed as running goes to the history and
    // not back to the player.
    if (finished.contains(task->id)) {
      tasks_历史.Insert(0, task);
    } else if (running.contains(task->id)) {
      task->LoadFromData(*running[task->id]);
      tasks_已接.Add(task);
    } else {
      tasks_不可接.Add(task);
    }
  }
  for (const Ref<GuideTask>& task : guideTasks) {
    finished.contains(task->id) ? guideTasks_历史.Insert(0, task) : guideTasks_不可接.Add(task);
  }
  for (const Ref<AchievementTask>& task : achievementTasks) {
    if (int grade = grades[task->id]; grade > 0) {
      // diff is the grade to work for, one above the last taken: with grade 2 taken it is 3, but
      // never more than kAllClaimed.
      task->diff = std::min(grade + 1, AchievementTask::kAllClaimed);
      // Builds the conditions for the new grade. It must come before LoadFromData below, which
      // fills in their saved progress.
      task->Refresh();
    }
    if (task->diff == AchievementTask::kAllClaimed) {
      task->is已达成 = task->is已领取 = true;
      achievementTasks_历史.Insert(0, task);
      continue;
    }
    if (running.contains(task->id)) task->LoadFromData(*running[task->id]);
    achievementTasks_已接.Add(task);
  }
  // Tasks are filed as available before the functions of former ones are switched on; the lessons
  // follow in the same two steps.
  TaskCheck不可接();
  Task激活可能的功能();
  GuideTaskCheck不可接();
  GuideTask激活可能的功能();
  TaskCheck不可接();  // again: what was just unlocked may make the next level a goal
}

// A player who has run out of tasks is given the next level as a goal.
void TaskManager::TaskCheck不可接() {
  constexpr int kLastLevel = 30, kLastMainTask = 51999;
  offeredLevel = TaskCondition_UserLevel::LevelAtHome();
  // Walks backwards, so that RemoveAt shifts only entries that were already looked at.
  for (int i = tasks_不可接.Count() - 1; i >= 0; --i) {
    if (!tasks_不可接[i]->Is可接()) continue;
    tasks_可接.Add(tasks_不可接[i]);
    tasks_不可接.RemoveAt(i);
  }
  // The old goal goes first, so there is never more than one and its level follows the player's.
  // It also must not count as a main task below.
  std::erase_if(tasks_已接.Data(), [](const auto& task) { return task->id == Task::kLevelGoal; });
  bool hasMainTask = false;
  for (const Ref<Task>& task : tasks_已接)
    hasMainTask |= task->id >= Task::kLevelGoal && task->id <= kLastMainTask;
  GD_Role& me = *MainData::role;
  bool isFree = tasks_可接.Count() == 0 && !hasMainTask && me.Enable()->黑暗传送门()->Enabled();
  // A player at level 12 gets level 13 as a goal, and one at level 30 gets 31; above that there is
  // none.
  if (isFree && me.level <= kLastLevel) tasks_已接.Add(New<Task>(me.level + 1));
}

void TaskManager::GuideTaskCheck不可接() {
  for (int i = guideTasks_不可接.Count() - 1; i >= 0; --i) {
    // A copy of the Ref, which keeps the task alive once its entry is removed. Lessons have no
    // list of offers: they are accepted at once, the newest in front.
    Ref<GuideTask> task = guideTasks_不可接[i];
    if (!task->Is可接()) continue;
    guideTasks_不可接.RemoveAt(i);
    guideTasks_已接.Insert(0, task);
    RefreshDungeonByGuide(*task);
  }
}

// --- what former tasks have opened ---

void TaskManager::Task激活可能的功能() {
  // A finished task has passed both its beginning and its end, so the functions of both are
  // switched on; an accepted one has passed only its beginning.
  for (const Ref<Task>& task : tasks_历史) {
    task->OpenDungeon(true);
    task->EnableFunctionOfActivation();
    task->EnableFunctionOfFinished();
  }
  for (const Ref<Task>& task : tasks_已接) {
    task->OpenDungeon(false);
    task->EnableFunctionOfActivation();
  }
}

void TaskManager::GuideTask激活可能的功能() {
  for (const Ref<GuideTask>& task : guideTasks_历史) {
    task->OpenDungeon(true);
    task->EnableFunctionOfFinished();
    RefreshDungeonByGuide(*task);
  }
  for (const Ref<GuideTask>& task : guideTasks_已接) {
    task->OpenDungeon(false);
    RefreshDungeonByGuide(*task);
  }
}

void TaskManager::RefreshDungeonByGuide(const GuideTask& guideTask) {
  for (int dungeon : guideTask.dungeons) {
    // Opens the lesson's dungeons for the role, for finished and accepted lessons alike.
    MainData::role->openFuBens().insert(dungeon);
    LogInfo("TaskManager  开启副本 : ", dungeon);
  }
}

// --- asked by screens ---

void TaskManager::TaskCheckProgress() {
  // Gathers the progress of all accepted tasks into one message. Logic calls this every frame, so
  // tasks with nothing to save are left out, and without any changes nothing is sent.
  auto changed = List<Ref<RE_Mission>>::NewEmpty();
  for (const Ref<Task>& task : tasks_已接) {
    BonDocument data = task->GetSaveData();
    if (data.IsNone()) continue;
    auto record = New<RE_Mission>();
    record->id = task->id;
    record->isView = data.GetInt("isView");
    record->mFile = data.GetString("mFile");
    changed.Add(record);
  }
  if (changed.Count() > 0) game::Tell(New<UL_villagecp_mission_updateMission>(changed));
}

void TaskManager::ShowDungeonDialog(int dungeonID, bool isEnd, std::function<void()> done) {
  for (const Ref<Task>& task : tasks_已接) {
    // The first task with something to show takes over done. If none has, done runs below, so the
    // caller goes on either way.
    if (task->ShowDungeonDialog(dungeonID, isEnd, done)) return;
  }
  if (done) done();
}

int TaskManager::GetTagetDungeonID(int lastTagetDungeonID) const {
  for (const Ref<Task>& task : tasks_已接) {
    // The first accepted task that names a dungeon wins; -1 means that none does.
    if (int next = task->GetTagetDungeonID(lastTagetDungeonID); next > 0) return next;
  }
  return -1;
}

Ref<Task> TaskManager::GetFirst已接任务() const {
  for (const Ref<Task>& task : tasks_已接) {
    if (!task->IsDone()) return task;
  }
  return {};
}

bool TaskManager::Has能前往的已接任务() const {
  return std::any_of(tasks_已接.Data().begin(), tasks_已接.Data().end(),
                     [](const auto& task) { return task->CanAutoGoto(); });
}

int TaskManager::获得要抓的种族() const {
  int race = -1;
  for (const Ref<Task>& task : tasks_已接) {
    if (race >= 0) break;
    if (task->IsDone()) continue;
    // ForEach can't be left early, so the check inside keeps the first race found. Race 0 is a
    // valid answer, and -1 means that no unfinished task asks for one.
    task->finishConditions.ForEach<TaskCondition_PetFamily>([&](auto& condition) {
      if (race < 0) race = condition.petFamilyType;
    });
  }
  return race;
}

}  // namespace game
