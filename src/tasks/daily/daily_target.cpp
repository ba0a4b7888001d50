// What a player can do every day, and what the points for it bring. The day's counts belong to the server;
// the table's rows show them.
#include "data/player/daily_target.h"

#include <algorithm>

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/activity.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/task_manager.h"
#include "data/rules/daily_targets.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/tasks.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"

namespace game {

// A role without a daily record drops the count silently, so callers need no check of their own.
void GD_Role::UpdateDailyTaget(const String& key, int count) {
  if (myDailyTarget) myDailyTarget->UpdateDailyTaget(key, count);
}

const List<Ref<SD_DailyTargetItem>>& TD_DailyTarget::myDailyTarget() const {
  return MainData::sd_allseeds()->DailyTarget()->items;
}
const List<Ref<SD_DailyTargetReward>>& TD_DailyTarget::targetRewardList() const {
  return MainData::sd_allseeds()->DailyTarget()->reward;
}

// --- counting ---

// Some counts are kept by other records, which know them best.
static std::optional<int> TimesElsewhere(const String& key) {
  // An empty result means that no other record has the count: either the key isn't one of these,
  // or the record it needs isn't there yet. TimesOf then looks further. The keys here must match
  // the list in IsCountedElsewhere.
  GD_Role& me = *MainData::role;
  if (key == "goldTrade") return me.usedGoldTTimes;
  if (key == "manaTrade") return me.usedManaTTimes;
  if (key == "arena" && me.myLadder) return me.myLadder->AttacksToday();
  if (key == "worship" && me.myWorship) return me.myWorship->wTimes;
  if (key == "lookup" && me.myWorship) return me.myWorship->get已瞻仰次数();
  if (key == "escort" && me.myEscort) return me.myEscort->escortTimes;
  if (key == "intercept" && me.myEscort) return me.myEscort->robTimes;
  // There is no counter to read here, so a furnace with a door chosen counts as one time and
  // doorId 0 as none.
  if (key == "furnace" && me.myFurnace) return me.myFurnace->doorId != 0 ? 1 : 0;
  return {};
}

static bool IsCountedElsewhere(const String& key) {
  // Tells by key alone, even while the record behind it is absent, so that UpdateDailyTaget never
  // adds to or sends a count that another record owns.
  constexpr std::string_view kKeys[] = {"goldTrade", "manaTrade", "arena",     "worship",
                                        "lookup",    "escort",    "intercept", "furnace"};
  return std::find(std::begin(kKeys), std::end(kKeys), key.view()) != std::end(kKeys);
}

// Each activity is named like the field that counts it.
int TD_DailyTarget::TimesOf(const SD_DailyTargetItem& target) const {
  if (auto times = TimesElsewhere(target.op())) return *times;
  // The field is looked up by the activity's op, so renaming a count field in the class breaks its
  // row. A missing field, or one that isn't an int, leaves the row's present count as it is.
  const Field* field = GetType().FindField(target.op().view());
  bool isCount = field && field->type == &ValueTypeOf<int>();
  return isCount ? *static_cast<const int*>(field->At(*this)) : target.CurTimes();
}

void TD_DailyTarget::InitLoad() {
  if (!isLoaded) Load();
  isLoaded = true;
}

void TD_DailyTarget::Load() {
  for (const Ref<SD_DailyTargetItem>& target : myDailyTarget()) {
    // Capped at the row's maximum, so 7 times with a maximum of 5 show as 5 and bring points for
    // 5.
    target->SetCurTimes(std::min(TimesOf(*target), target->TimesMax()));
  }
  refreshRewardGod();
}

void TD_DailyTarget::BeginDay() {
  // The flag must fall before the replay, or each count would go straight back into waiting_. Load
  // comes between them so that the waiting counts are added to the new day's numbers, and the
  // exchange empties waiting_ before the first one is replayed.
  isAwaitingDay_ = false;
  Load();
  for (const auto& [key, time] : std::exchange(waiting_, {})) UpdateDailyTaget(key, time);
}

void TD_DailyTarget::UpdateDailyTaget(const String& key, int time) {
  // Until BeginDay the counts are parked in order and touch neither the rows nor the server.
  if (isAwaitingDay_) return void(waiting_.emplace_back(key, time));
  InitLoad();
  // showTime is the time left today, set by SD_DailyTarget::Logic; below 1 nothing is counted.
  if (MainData::sd_allseeds()->DailyTarget()->showTime < 1) return;
  for (const Ref<SD_DailyTargetItem>& target : myDailyTarget()) {
    if (target->op() != key) continue;
    // A count kept here grows by time and is sent, while one kept elsewhere is read anew and not
    // sent. With a maximum of 3, a row at 2 given 5 comes to 7, is capped and sends 3; a row
    // already at 3 sends nothing.
    bool isKeptHere = !IsCountedElsewhere(key), hasRoom = target->CurTimes() < target->TimesMax();
    int times = isKeptHere ? target->CurTimes() + (hasRoom ? time : 0) : TimesOf(*target);
    target->SetCurTimes(std::min(times, target->TimesMax()));
    if (isKeptHere && hasRoom) send(*target);
    return;
  }
}

void TD_DailyTarget::send(const SD_DailyTargetItem& target) {
  // Sends the new total under the activity's key, not the step by which it grew.
  Tell(New<UL_villagecp_dailytarget_update>(Map<String, int>{{target.op(), target.CurTimes()}}));
}

// --- rewards ---

int TD_DailyTarget::getCurTotalScore() const {
  int score = 0;
  for (const auto& target : myDailyTarget()) score += target->CurTimes() * target->Score();
  return score;
}
// The most points a day can bring, with each activity done up to its maximum.
int TD_DailyTarget::getTotalScore() const {
  int score = 0;
  for (const auto& target : myDailyTarget()) score += target->Score() * target->TimesMax();
  return score;
}
// Takes the last step as the highest, so the reward rows must stand in rising order of actPercent.
// Without rows the answer is 0.
int TD_DailyTarget::getMaxRewardScore() const {
  const auto& steps = targetRewardList();
  return steps.Count() > 0 ? steps[steps.Count() - 1]->actPercent : 0;
}

void TD_DailyTarget::refreshRewardGod() {
  int score = getCurTotalScore();
  for (const Ref<SD_DailyTargetReward>& step : targetRewardList()) {
    // A step is reached when the score equals its actPercent, and claimed when rewardProgress
    // does. With a score of 50 and rewardProgress 20, the step at 20 is claimed, the one at 40
    // waits to be claimed and the one at 60 is out of reach.
    step->got = score < step->actPercent            ? DailyTarget_reward_不能领取
                : rewardProgress < step->actPercent ? DailyTarget_reward_还未领取
                                                    : DailyTarget_reward_已经领取;
  }
}

Ref<SD_DailyTargetReward> TD_DailyTarget::getRewardRule(int index) const {
  return targetRewardList()[index];
}

// Finds the first step still out of reach if next is true, otherwise the first that is reached but
// unclaimed; an empty Ref if there is none. It trusts the states that refreshRewardGod last wrote.
Ref<SD_DailyTargetReward> TD_DailyTarget::findRewardRule(bool next) const {
  for (const Ref<SD_DailyTargetReward>& step : targetRewardList()) {
    if (step->got == (next ? DailyTarget_reward_不能领取 : DailyTarget_reward_还未领取)) return step;
  }
  return {};
}

bool TD_DailyTarget::Is当前有可领取奖品() {
  // Counting doesn't touch the steps' states, so they are worked out again before the search.
  refreshRewardGod();
  return bool(findRewardRule(false));
}
bool TD_DailyTarget::isGotAllReward() const {
  return rewardProgress >= getMaxRewardScore();
}

void TD_DailyTarget::GetRewardDailyTarget(const Ref<SD_DailyTargetReward>& rewardRule) {
  GD_Role& me = *MainData::role;
  for (auto [key, text] : rewardRule->items()) {
    // Text that isn't a number counts as 0, and keys other than the two below change nothing here.
    int value = ParseInt(text).value_or(0);
    if (key == "YueLi") {
      me.YueLi += value;
      me.TaskManager()->Progress_Crystal();
    } else if (key == "Gold") {
      // The gold in the row is a factor that the rules turn into an amount for the player's level,
      // whereas YueLi is added as written.
      me.money += SD_DailyTarget::Get金币(float(value));
    }
  }
  Ask(New<UL_villagecp_dailytarget_getReward>(rewardProgress), [] {});
}

// --- the day ---

void SD_DailyTarget::Logic() {
  // The flag also covers the wait for a record that was asked for: it keeps the calls that follow,
  // one per frame, from asking again.
  if (MainData::role->myDailyTarget) {
    is激活 = true;
  } else if (!is激活) {
    return CreateDailyTaget();
  }
  // An end of day at 1000 and a time of 940 give 60; past the end it stays at 0, which stops
  // UpdateDailyTaget from counting.
  showTime = std::max(0, MainData::EndOfTodayInt() - MainData::ServerTimeInt());
}

void SD_DailyTarget::CreateDailyTaget() {
  is激活 = true;
  Tell(New<UL_villagecp_dailytarget_create>(MainData::ServerTimeInt()));
}

int SD_DailyTarget::Get金币(float n) {
  return DailyTargetRules::Gold(MainData::role->level, n);
}

}  // namespace game
