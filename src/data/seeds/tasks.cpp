/*
 * Reads the packed texts of achievements and daily targets. A grade counts from 1 and picks one of
 * five fields or one amount in a list, while the reward of a daily target becomes a map. Reward
 * text that doesn't parse is reported, and the caller gets 0 or a shorter map.
 */
#include "data/seeds/tasks.h"

#include "core/text/split.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_MissionMission)
REGISTER_SEED(SD_MissionGuide)
REGISTER_SEED(SD_MissionAchievement)
REGISTER_SEED(SD_Mission)
REGISTER_SEED(SD_DailyTargetItem)
REGISTER_SEED(SD_DailyTargetReward)
REGISTER_SEED(SD_DailyTarget)

String SD_MissionAchievement::GetDesc(int grade) const {
  const String* texts[] = {&desc1, &desc2, &desc3, &desc4, &desc5};
  return grade >= 1 && grade <= 5 ? *texts[grade - 1] : String("");
}
String SD_MissionAchievement::GetCondition(int grade) const {
  const String* texts[] = {&condition1, &condition2, &condition3, &condition4, &condition5};
  return grade >= 1 && grade <= 5 ? *texts[grade - 1] : String("");
}

int SD_MissionAchievement::GetRewardDiamond(int grade) const {
  // The word before the colon is not checked. In "Diamond:5|10|20|30|50" grade 3 takes amounts[2],
  // which is 20.
  auto parts = Split(reward, ':');
  if (parts.size() > 1) {
    auto amounts = Split(parts[1], '|');
    if (grade >= 1 && size_t(grade) <= amounts.size()) {
      if (auto amount = ParseInt(amounts[size_t(grade) - 1])) return *amount;
    }
  }
  ReportBadText("Mission.MissionAchievement", mId, "reward", reward);
  return 0;
}

Map<String, String> SD_DailyTargetReward::items() const {
  auto items = Map<String, String>::NewEmpty();
  for (std::string_view piece : SplitFilled(reward, ';')) {
    auto parts = Split(piece, ':');
    // A repeated key keeps its first value and is reported like a piece without a colon.
    if (parts.size() > 1 && !items.Has(parts[0])) {
      items.Set(parts[0], parts[1]);
    } else {
      ReportBadText("DailyTarget.reward", index, "reward", reward);
    }
  }
  return items;
}

}  // namespace game
