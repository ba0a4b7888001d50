/*
 * Measures the player's progress on plain values, buildings, gems and features. A counting class
 * supplies CountAll, which reads the role's records anew; LiveCondition caps that at tagetCount,
 * and IsDone compares the capped number with the target. The yes-or-no conditions put their
 * question to the role directly. Nothing is kept between calls but the feature that
 * TaskCondition_Enable looks up when it is built. Counting needs MainData::role to be set;
 * LevelAtHome alone checks for it.
 */
#include "tasks/conditions/live.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/enable.h"
#include "data/player/gem.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "data/seeds/gems.h"
#include "engine/log.h"
#include "village/island/farm_world_view.h"

namespace game {

static GD_Role& Me() {
  return *MainData::role;
}

int LiveCondition::GetCount() const {
  // With a target of 5, holding 7 gives 5 and holding 3 gives 3, so the progress reads 5/5 and not
  // 7/5.
  return std::min(tagetCount, CountAll());
}

String LiveCondition::WithCount(const String& text, const char* blank) const {
  return Concat(text, blank, GetCount(), "/", tagetCount);
}

// --- plain values ---

int TaskCondition_Crystal::CountAll() const {
  return Me().YueLi;
}
String TaskCondition_Crystal::GetShowText() {
  return ConditionText("Task.魔晶数量达到M", tagetCount);
}

int TaskCondition_Friend::CountAll() const {
  return Me().MyFriends_Ex().Count();
}
String TaskCondition_Friend::GetShowText() {
  return ConditionText("Task.好友MN", GetCount(), tagetCount);
}

int TaskCondition_MentorMorality::CountAll() const {
  return Me().mentorMorality;
}
String TaskCondition_MentorMorality::GetShowText() {
  // Takes the uncapped count, unlike the friends above: 80 points for a target of 50 are passed on
  // as 80.
  return ConditionText("Task.师德MN", CountAll(), tagetCount);
}

int TaskCondition_Radar::CountAll() const {
  return Me().radarLevel;
}
String TaskCondition_Radar::GetShowText() {
  return ConditionText("Task.雷达级别MN", CountAll(), tagetCount);
}

int TaskCondition_Vip::CountAll() const {
  return Me().vipLevel;
}
String TaskCondition_Vip::GetShowText() {
  return ConditionText("Task.VIP等级达到M", tagetCount);
}

// --- buildings ---

TaskCondition_Build::TaskCondition_Build(const ConditionNumbers& numbers)
    : ConditionOf(numbers.Count() > 1 ? Amount(numbers) : Amount(numbers.Get(0), 1)) {}

// A building counts by its level when any kind will do, confirmed or not. For a named kind it must
// also have that bId and be confirmed, and a decoration passes whatever level is asked for.
int TaskCondition_Build::CountAll() const {
  constexpr int kDecoration = 5;  // has no levels
  int count = 0;
  for (auto [id, building] : Me().MyBuildings_EX()) {
    bool isGrown = building->bLevel >= amount.level;
    if (amount.kind == kAnyKind) {
      count += isGrown;
      continue;
    }
    Ref<SD_Building> seed = building->GetSeed();
    // Without a seed the level alone decides.
    isGrown |= seed && seed->bType == kDecoration;
    count += building->bId == amount.kind && isGrown && building->IsConfirm();
  }
  return count;
}
String TaskCondition_Build::GetShowText() {
  String name = ConditionName(amount.kind, "Building.建筑类名建筑");
  return WithCount(ConditionText("Task.M级N", amount.level, name), "");
}

int TaskCondition_Habitat::Count(const Amount& amount) {
  int count = 0;
  for (auto [id, building] : Me().MyBuildings_EX()) {
    // Habitats are the ids 2000 to 2999. The range matters only when any kind will do, as it keeps
    // other buildings out; a named kind is left to Fits.
    bool isHabitat = building->bId >= 2000 && building->bId < 3000;
    count += (amount.kind != kAnyKind || isHabitat) && amount.Fits(building->bId, building->bLevel);
  }
  return count;
}
String TaskCondition_Habitat::GetShowText() {
  String name = ConditionName(amount.kind, "Building.建筑类名巢穴");
  return WithCount(ConditionText("Task.M级N", amount.level, name));
}

// --- gems ---

int TaskCondition_Gem::Count(const Amount& amount) {
  int count = 0;
  for (auto [id, gem] : Me().MyGems_EX()) count += amount.Fits(gem->GemId, gem->gLevel);
  return count;
}
String TaskCondition_Gem::GetShowText() {
  return WithCount(ConditionText("Task.M级N", amount.level, ConditionName(amount.kind, "Pet.宝石")));
}

int TaskCondition_GemQuality::CountAll() const {
  int count = 0;
  for (auto [id, gem] : Me().MyGems_EX()) {
    Ref<SD_GemItem> seed = gem->GetSeed();
    // The quality must match exactly: a gem of quality 4 does not count for a condition on quality
    // 3. A gem without a seed is passed over.
    count += seed && seed->Quality == gemQuality;
  }
  return count;
}
String TaskCondition_GemQuality::GetShowText() {
  // ConditionText gets the first two values here; the target goes into $2 afterwards.
  return Replace(ConditionText("Task.品质M宝石XY", gemQuality, GetCount()), "$2", tagetCount);
}

// --- features, and where the player belongs ---

TaskCondition_Enable::TaskCondition_Enable(const String& name)
    : enableInfo(Me().Enable()->GetEnableInfoByName(name)) {
  // The condition stays in place with an empty Ref, which IsDone and GetShowText both test.
  if (!enableInfo) LogWarning(Lng::GetText("Task.未识别激活条件"), " ", name);
}
bool TaskCondition_Enable::IsDone() {
  return enableInfo && enableInfo->Enabled();
}
String TaskCondition_Enable::GetShowText() {
  return enableInfo ? ConditionText("Task.M激活之后", enableInfo->Name()) : String();
}

bool TaskCondition_SecurityCode::IsDone() {
  return Me().haveSCode != 0;
}
bool TaskCondition_GateClean::IsDone() {
  return Me().Is天界试炼Clean();
}
bool TaskCondition_NewGuild::IsDone() {
  return Me().HavaGuild();
}

int TaskCondition_UserLevel::LevelAtHome() {
  // Without a village view the player does not count as away, so the level is still read.
  bool isAway = FarmWorldView::instance && !FarmWorldView::IsHomeShown();
  return !isAway && MainData::role ? Me().level : 0;
}
bool TaskCondition_UserLevel::IsDone() {
  // Away from home this compares 0, so a target of 1 or more has to wait for the return.
  return LevelAtHome() >= tagetLevel;
}

}  // namespace game
