/*
 * Answers questions about the configuration the servers sent: habitat limits, activity windows,
 * whether payment is closed, souvenirs and the daily draw. The answers are worked out from the
 * current records at each call, and an absent openingTime or pay record gives a default result
 * instead of being dereferenced.
 */
#include "data/seeds/server_config.h"

#include <algorithm>

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_GW)
REGISTER_SEED(SD_Server)
REGISTER_SEED(SD_ReviewVer)
REGISTER_SEED(SD_SCode)
REGISTER_SEED(SD_Forum)
REGISTER_SEED(SD_InviCode)
REGISTER_SEED(SD_AddFriend)
REGISTER_SEED(SD_Friends)
REGISTER_SEED(SD_NewFight2Time)
REGISTER_SEED(SD_NewFight2)
REGISTER_SEED(SD_MasterFight2Group)
REGISTER_SEED(SD_MasterFight2Time)
REGISTER_SEED(SD_MasterFight2)
REGISTER_SEED(SD_GoldTrade)
REGISTER_SEED(SD_PaySeed)
REGISTER_SEED(SD_SouvenirItems)
REGISTER_SEED(SD_Souvenir)
REGISTER_SEED(SD_OpeningTime)
REGISTER_SEED(SD_DayLottery)
REGISTER_SEED(SD_ShoppingRewardSeed)
REGISTER_SEED(SD_ActRushLv)
REGISTER_SEED(SD_AllSeeds2)

// An empty record until the first reply.
[[maybe_unused]] static const bool made = (MainData::sd_allseeds2 = New<SD_AllSeeds2>(), true);

int SD_AllSeeds2::巢穴修建上限() const {
  int limit = 0;
  for (auto [level, allowed] : MainData::sd_allseeds2->BuildingLimitHabitat) {
    // Takes the largest allowance among the levels reached, so the order of the map doesn't
    // matter. With 1:2, 5:4 and 10:6, a player of level 7 gets 4; one below the lowest level gets
    // 0.
    if (MainData::role->level >= level) limit = std::max(limit, allowed);
  }
  return limit;
}

ActivityTimeInfo SD_AllSeeds2::Window(String SD_OpeningTime::* text) {
  if (!openingTime) return {};
  // A reference, so the "0|0" put in for an absent text is stored in the record itself and stays
  // there for later readers.
  String& window = (*openingTime).*text;
  if (window.IsNone()) window = "0|0";
  return ActivityTimeInfo(window);
}

// Follows the same steps as Window, which can't be used here because mFirst belongs to the nested
// pay record and not to SD_OpeningTime.
ActivityTimeInfo SD_AllSeeds2::activityTimeInfo_每月首次购买() {
  if (!openingTime || !openingTime->pay) return {};
  String& window = openingTime->pay->mFirst;
  if (window.IsNone()) window = "0|0";
  return ActivityTimeInfo(window);
}

bool SD_AllSeeds2::pay_充值功能尚未开启() const {
  return openingTime && openingTime->pay && openingTime->pay->isClose;
}

bool SD_Souvenir::Is纪念品(int bId) const {
  for (const Ref<SD_SouvenirItems>& item : Items) {
    if (item->id == bId) return true;
  }
  return false;
}
bool SD_Souvenir::IsNeedShow自已家小助手图标() const {
  int now = MainData::ServerTimeInt();
  // Both ends belong to the period.
  return Start <= now && now <= End;
}

const std::vector<String>& SD_DayLottery::influences() {
  // GetInfluenceType returns a position in this list, such as 2 for "FBMoney", so reordering it
  // changes those results.
  static const std::vector<String> fields = {"money", "goodsNum", "FBMoney", "monBallNum", "reputation"};
  return fields;
}
int SD_DayLottery::GetInfluenceType() const {
  auto found = std::find(influences().begin(), influences().end(), influence);
  return found == influences().end() ? -1 : int(found - influences().begin());
}

}  // namespace game
