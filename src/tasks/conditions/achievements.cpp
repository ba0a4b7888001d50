/*
 * Sets the target of an achievement's grade and works out the progress towards it.
 * RefreshTagetCount fills in the grade, the amount and the target and leaves totalCount alone, so
 * progress survives a change of grade. One group then recounts the player's records into
 * totalCount whenever it is asked, and the other adds up reports through Add.
 */
#include "tasks/conditions/achievements.h"

#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/ladder.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "tasks/conditions/live.h"

namespace game {

void AchievementCondition::RefreshTagetCount(int grade) {
  diff = grade;
  String script = achievement->GetCondition(grade);
  // Only what follows the colon is read here: "gem:7|4|2" gives kind 7, count 4 and level 2, so
  // the target is 4.
  auto parts = Split(script, ':');
  amount = Amount(ConditionNumbers(parts.size() > 1 ? parts[1] : ""));
  tagetCount = amount.count;
}

// "text 2/3"
static String WithCount(const String& text, const TaskCondition& condition) {
  return Concat(text, " ", condition.totalCount, "/", condition.tagetCount);
}

// --- counted from the records ---

int TaskCondition_NewFriend::GetCount() {
  return totalCount = MainData::role->MyFriends_Ex().Count();
}
String TaskCondition_NewFriend::GetShowText() {
  return ConditionText("Task.好友MN", GetCount(), tagetCount);
}

int TaskCondition_NewGem::GetCount() {
  return totalCount = TaskCondition_Gem::Count(amount);
}
String TaskCondition_NewGem::GetShowText() {
  // WithCount reads totalCount, so the count has to be refreshed before the text is built.
  GetCount();
  return WithCount(ConditionText("Task.M级N", amount.level, ConditionName(amount.kind, "Pet.宝石")), *this);
}

int TaskCondition_NewHabitat::GetCount() {
  return totalCount = TaskCondition_Habitat::Count(amount);
}
String TaskCondition_NewHabitat::GetShowText() {
  GetCount();
  String name = ConditionName(amount.kind, "Building.建筑类名巢穴");
  return WithCount(ConditionText("Task.M级N", amount.level, name), *this);
}

int TaskCondition_NewPet::GetCount() {
  totalCount = 0;
  // Fits gives 0 or 1, and a pet above the asked level counts too.
  for (auto [id, pet] : MainData::role->mypets) totalCount += amount.Fits(pet->pId, pet->pLevel);
  return totalCount;
}
String TaskCondition_NewPet::GetShowText() {
  GetCount();
  return WithCount(TaskCondition_Pet::Name(amount), *this);
}

int TaskCondition_NewPetOnce::GetCount() {
  return totalCount = MainData::role->mypets.Count();
}
String TaskCondition_NewPetOnce::GetShowText() {
  return ConditionText("Task.怪兽图鉴完成MN", GetCount(), tagetCount);
}

// --- counted from reports ---

bool CountedAchievement::Add(int count) {
  // Below the last grade the surplus is kept: with a target of 10, 9 and then 5 more make 14,
  // which the next grade starts from.
  if (diff >= diffMax && totalCount >= tagetCount) return false;
  totalCount += count;
  return true;
}

String TaskCondition_NewClear::GetShowText() {
  return WithCount(ConditionText("Task.移除M", ConditionName(amount.kind, "Building.建筑类名障碍")), *this);
}

bool TaskCondition_NewArenaL::NewArenaL(int rank) {
  // A higher rank is better here, and without a ladder record no rank is taken.
  if (!MainData::role->myLadder || totalCount >= rank) return false;
  totalCount = rank;
  return true;
}

}  // namespace game
