/*
 * Answers the questions of the privilege table that need more than one row or the player.
 * FirstLevelWith searches all rows for a flag, and Hint puts its result into the text shown to
 * players without the privilege. The level-up reward is parsed once and then kept.
 */
#include "data/seeds/vip.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_VipPrivilege)

bool SD_VipPrivilege::PlayerHasLevel(int level) {
  return MainData::role->level >= level;
}

int SD_VipPrivilege::FirstLevelWith(bool SD_VipPrivilege::* flag) {
  // The first match in the map's own order wins, so "lowest level" holds only as far as the map is
  // sorted by level.
  for (auto [level, row] : MainData::sd_allseeds()->VipPrivilege_map()) {
    if ((*row).*flag) return level;
  }
  return 0;
}

String SD_VipPrivilege::Hint(bool SD_VipPrivilege::* flag, int playerLevel) {
  // A playerLevel of 0 means that no player level opens the privilege, and picks the text that
  // names the VIP level alone.
  String text = Lng::GetText(playerLevel ? "UI.VIP特权开启条件说明" : "UI.VIP特权开启条件说明仅限VIP等级");
  return Replace(Replace(text, "$0", FirstLevelWith(flag)), "$1", playerLevel);
}

Ref<TD_Reward> SD_VipPrivilege::vipReward_EX() {
  // Later changes to vipReward don't show, and callers share this object, so a change made by one
  // is seen by the others.
  if (_rewards) return _rewards;
  _rewards = New<TD_Reward>();
  for (std::string_view piece : SplitFilled(vipReward, '|')) {
    auto parts = SplitFilled(piece, ':');
    // "Gold:5000|pet:1203,3" gives Gold 5000, pId 1203 and pStar 3; "pet:1203" gives pStar 0.
    auto values = parts.size() > 1 ? SplitInts(parts[1], ',') : std::vector<int>();
    if (values.empty()) {
      ReportBadText("VipPrivilege", vipLevel, "vipReward", vipReward);
    } else if (parts[0] == "Gold") {
      _rewards->Gold = values[0];
    } else if (parts[0] == "monBall") {
      _rewards->monBall = values[0];
    } else if (parts[0] == "Food") {
      _rewards->Food = values[0];
    } else if (parts[0] == "YueLi") {
      _rewards->YueLi = values[0];
    } else if (parts[0] == "pet") {
      _rewards->pId = values[0];
      _rewards->pStar = values.size() > 1 ? values[1] : 0;
    }
  }
  return _rewards;
}

}  // namespace game
