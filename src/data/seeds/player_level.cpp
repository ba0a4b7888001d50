/*
 * Works out the experience that a level costs and whether a stamina gift is waiting. The cost
 * takes its factor from the ranges in C1. The gift check caches the next due moment in 下次兑奖时间 and
 * moves it on only once the role's last collection has reached it.
 */
#include "data/seeds/player_level.h"

#include <cmath>
#include <limits>

#include "core/calendar.h"
#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_UserUpLevelC1)
REGISTER_SEED(SD_UserUpLevel)
REGISTER_SEED(SD_ManaSetting)
REGISTER_SEED(SD_VipLevel)

int SD_UserUpLevel::getParamC(int level) const {
  for (const Ref<SD_UserUpLevelC1>& range : C1) {
    if (range->levelStart <= level && level <= range->levelEnd) return range->value;
  }
  return -1;
}

int SD_UserUpLevel::getNewUpLevelExp(int level) const {
  float power = std::pow(float(level), float(B));
  bool fits = power > -2147483648.0f && power < 2147483648.0f;
  return (fits ? int(power) : std::numeric_limits<int>::max()) * getParamC(level) + D;
}

bool SD_ManaSetting::Has体力奖励() {
  GD_Role& player = *MainData::role;
  if (!player.Enable()->体力奖励()->Enabled() || receiveTime.Count() == 0) return false;
  int last = player.manaLastReceiveDate;
  if (last >= 下次兑奖时间) {
    int today = int(Calendar{}.StartOf(last));  // the gift's hours are those of UTC
    // Fallback when that day has no later time. With times 43200 and 64800, a collection at second
    // 50000 leads to 64800 of that day, one at 70000 to 43200 of the next.
    下次兑奖时间 = today + kDay + receiveTime[0];
    for (int time : receiveTime) {
      if (today + time > last) {
        下次兑奖时间 = today + time;
        break;
      }
    }
  }
  return MainData::ServerTimeInt() > 下次兑奖时间;
}

}  // namespace game
