/*
 * Holds the rules by which reports change a condition that counts, keeps a best value or follows
 * days in a row. Each report method first turns away what can't bring progress and returns false,
 * so the caller can tell whether it was taken. Two of the IsDone checks also look at the player's
 * records.
 */
#include "tasks/conditions/counted.h"

#include <algorithm>

#include "core/main_data.h"
#include "data/days.h"
#include "data/player/building.h"
#include "data/player/couple.h"
#include "data/player/role.h"
#include "data/seeds/buildings.h"
#include "data/seeds/server_config.h"

namespace game {

bool CountedCondition::Add(int count) {
  if (totalCount >= tagetCount) return false;
  // The sum is made in 64 bits so that a large count can't overflow before it is cut: 8 plus 5
  // with a target of 10 gives 10.
  totalCount = int(std::min<int64_t>(tagetCount, int64_t(totalCount) + count));
  return true;
}

bool TaskCondition_RemoveObstacle::IsDone() {
  constexpr int kObstacle = 1;
  if (totalCount >= tagetCount) return true;
  // One matching obstacle left is enough to keep the goal open; buildings without a seed are
  // passed over.
  for (auto [id, building] : MainData::role->MyBuildings_EX()) {
    Ref<SD_Building> seed = building->GetSeed();
    if (seed && seed->bType == kObstacle && (obstacleType < 0 || building->bId == obstacleType)) return false;
  }
  return true;
}

String TaskCondition_RemoveObstacle::GetShowText() {
  String text = ConditionText("Task.移除M", ConditionName(obstacleType, "Building.建筑类名障碍"));
  return Concat(text, " ", totalCount, "/", tagetCount);
}

String TaskCondition_Train::GetShowText() {
  constexpr const char* kNames[] = {"UI.普通培养", "UI.加强培养", "UI.白金培养", "UI.钻石培养",
                                    "UI.至尊培养"};
  String name = trainType >= 1 && trainType <= 5 ? ConditionText(kNames[trainType - 1]) : String("");
  return Concat(name, totalCount, "/", tagetCount);
}

bool TaskCondition_ArenaRank::ArenaRank(int rank) {
  // A smaller rank is better. With a target of 100 and a best of 150, 120 is taken and 130 after
  // it is not.
  if (tagetRank >= curRank || rank >= curRank) return false;
  curRank = rank;
  return true;
}

bool TaskCondition_TradeBonus::TradeBonus(int bonus) {
  if (curBonus >= bonus || curBonus >= tagetBonus) return false;
  curBonus = bonus;
  return true;
}

bool TaskCondition_Login::Login() {
  if (totalCount >= tagetCount) return false;
  int today = ServersCalendar().DayOf(MainData::ServerTimeInt()) * kDay;
  // A gap of more than one day restarts the row. Logins on days 10, 11 and 12 give 0, 1 and 2; the
  // next on day 14 gives 0 again.
  if (today > lastDate + kDay) firstDate = today;
  lastDate = today;
  totalCount = std::min(tagetCount, (today - firstDate) / kDay);
  return true;
}

bool TaskCondition_Resex::IsDone() {
  const Ref<TD_Couple>& couple = MainData::role->myCouple;
  return OnceCondition::IsDone() || (couple && couple->cId > 0);
}

}  // namespace game
