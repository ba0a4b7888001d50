#include "data/seeds/tasks.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_MissionMission)
REGISTER_SEED(SD_MissionGuide)
REGISTER_SEED(SD_MissionAchievement)
REGISTER_SEED(SD_Mission)
REGISTER_SEED(SD_DailyTargetItem)
REGISTER_SEED(SD_DailyTargetReward)
REGISTER_SEED(SD_DailyTarget)

}  // namespace game
