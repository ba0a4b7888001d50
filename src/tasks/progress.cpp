// Reports what the player did to the conditions that count it.
#include "data/player/task_manager.h"
#include "tasks/conditions/achievements.h"
#include "tasks/conditions/dungeons.h"
#include "tasks/model/achievement.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"

namespace game {

// Given is deduced from the method alone; type_identity_t keeps the arguments out of it, so they
// convert as in a normal call instead of clashing with the method's types.
template <class Condition, class... Given>
void TaskManager::Tell(bool (Condition::*event)(Given...), std::type_identity_t<Given>... what) {
  // The flag only ever gains: a change not yet sent stays marked when a later event changes
  // nothing. The conditions are told even if the flag is already set.
  for (const Ref<Task>& task : tasks_已接) task->changed |= task->finishConditions.Tell(event, what...);
  // Lessons have no such flag, so whether one of their conditions changed is dropped here.
  for (const Ref<GuideTask>& task : guideTasks_已接) task->finishConditions.Tell(event, what...);
}

// Unlike a task, which is only marked as changed, an achievement sends its progress at once, and
// only if one of its conditions changed.
template <class Condition, class... Given>
void TaskManager::TellAchievements(bool (Condition::*event)(Given...), std::type_identity_t<Given>... what) {
  for (const Ref<AchievementTask>& task : achievementTasks_已接) {
    if (task->finishConditions.Tell(event, what...)) task->SendProgress();
  }
  // Runs once after the loop, even if no condition changed.
  AchievementTaskCheck已接();
}

// The event carries no amount, so one call stands for one occurrence; several need several calls.
void TaskManager::Progress_AccepTrade() {
  Tell(&TaskCondition_AcceptTrade::AccepTrade);
}
// Defeats are reported as well: `win` is passed on, and the condition decides what counts.
void TaskManager::Progress_Arena(int count, bool win) {
  Tell(&TaskCondition_Arena::Arena, count, win);
}
void TaskManager::Progress_ArenaRank(int rank) {
  Tell(&TaskCondition_ArenaRank::ArenaRank, rank);
}
void TaskManager::Progress_Avatar() {
  Tell(&TaskCondition_Avatar::Avatar);
}
// The id, the outcome and the difficulty go on unfiltered, so each condition picks the fights that
// matter to it.
void TaskManager::Progress_Dungeon(int dungeonID, bool win, int diff) {
  Tell(&TaskCondition_Dungeon::Dungeon, dungeonID, win, diff);
  // Must follow the report, so that the conditions choose the dungeon from their new progress. It
  // runs after a defeat too, and for tasks only, not for lessons.
  for (const Ref<Task>& task : tasks_已接) task->OpenDungeon(false);  // the next one
}
void TaskManager::Progress_Fragment(int type, int count) {
  Tell(&TaskCondition_Fragment::Fragment, type, count);
}
void TaskManager::Progress_Graduate() {
  Tell(&TaskCondition_Graduate::Graduate);
}
void TaskManager::Progress_Tollvane() {
  Tell(&TaskCondition_Tollvane::Tollvane);
}
void TaskManager::Progress_Login() {
  Tell(&TaskCondition_Login::Login);
}
// Takes a count, so equal monsters of one dungeon can be reported together; different types need a
// call each.
void TaskManager::Progress_Monster(int dungeonID, int monsterType, int count) {
  Tell(&TaskCondition_Monster::Monster, dungeonID, monsterType, count);
}
void TaskManager::Progress_Play() {
  Tell(&TaskCondition_Play::Play);
}
void TaskManager::Progress_RemoveObstacle(int type, int count) {
  Tell(&TaskCondition_RemoveObstacle::RemoveObstacle, type, count);
}
void TaskManager::Progress_Rename() {
  Tell(&TaskCondition_Rename::Rename);
}
void TaskManager::Progress_Resex() {
  Tell(&TaskCondition_Resex::Resex);
}
void TaskManager::Progress_SMS(int count) {
  Tell(&TaskCondition_SMS::SMS, count);
}
void TaskManager::Progress_SNS(int count) {
  Tell(&TaskCondition_SNS::SNS, count);
}
void TaskManager::Progress_Trade(int count) {
  Tell(&TaskCondition_Trade::Trade, count);
}
void TaskManager::Progress_TradeBeacc(int count) {
  Tell(&TaskCondition_TradeBeacc::TradeBeacc, count);
}
void TaskManager::Progress_TradeBonus(int bonus) {
  Tell(&TaskCondition_TradeBonus::TradeBonus, bonus);
}
void TaskManager::Progress_Train(int type, int count) {
  Tell(&TaskCondition_Train::Train, type, count);
}

// From here on events reach achievements only. Something that tasks count as well has to be
// reported twice: Progress_Trade reaches no achievement, and Progress_NewTrade no task or lesson.
void TaskManager::Progress_NewClear(int type, int count) {
  TellAchievements(&TaskCondition_NewClear::NewClear, type, count);
}
void TaskManager::Progress_NewAccepTrade() {
  TellAchievements(&TaskCondition_NewAcceptTrade::AccepTrade);
}
void TaskManager::Progress_NewTrade(int count) {
  TellAchievements(&TaskCondition_NewTrade::NewTrade, count);
}
void TaskManager::Progress_NewTradeBeacc(int count) {
  TellAchievements(&TaskCondition_NewTradeBeacc::NewTradeBeacc, count);
}
// The counterpart of Progress_Arena, with the same arguments but a condition class of its own;
// Tell finds conditions by that class.
void TaskManager::Progress_NewArena(int count, bool win) {
  TellAchievements(&TaskCondition_NewArena::NewArena, count, win);
}
void TaskManager::Progress_NewArenaL(int rank) {
  TellAchievements(&TaskCondition_NewArenaL::NewArenaL, rank);
}
void TaskManager::Progress_NewBreed() {
  TellAchievements(&TaskCondition_NewBreed::NewBreed);
}
void TaskManager::Progress_NewEscort(int count) {
  TellAchievements(&TaskCondition_NewEscort::NewEscort, count);
}
void TaskManager::Progress_NewRob(int count) {
  TellAchievements(&TaskCondition_NewRob::NewRob, count);
}
void TaskManager::Progress_NewMine(int count) {
  TellAchievements(&TaskCondition_NewMine::NewMine, count);
}

}  // namespace game
