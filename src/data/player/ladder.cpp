/*
 * Finds grades in the ladder table for a player's record. The current grade goes by ladderId, the
 * next one by cups, and the champion's by its place at the end of the table.
 */
#include "data/player/ladder.h"

#include "data/player/role.h"
#include "data/player/rows.h"
#include "data/seeds/competition.h"

namespace game {

REGISTER(TD_Reward, "kestrin.palu.data.gs.TD_Reward")
REGISTER(TD_LadderReward, "kestrin.palu.data.gs.TD_LadderReward")
REGISTER(TD_LadderStar, "kestrin.palu.data.gs.TD_LadderStar")
REGISTER(TD_LadderLeagueTime, "kestrin.palu.data.gs.TD_LadderLeagueTime")
REGISTER(TD_Ladder, "kestrin.palu.data.gs.TD_Ladder")
REGISTER(TD_LadderRank, "kestrin.palu.data.gs.TD_LadderRank")
REGISTER(TD_LadderReport, "kestrin.palu.data.gs.TD_LadderReport")

Ref<SD_Ladder> TD_Ladder::GetCurSeed() const {
  const Ref<TD_Ladder>& mine = MainData::role->myLadder;
  for (const Ref<SD_Ladder>& grade : MainData::sd_allseeds()->ladder()) {
    // Without a ladder record no row matches, and the result is null.
    if (mine && grade->ladderId == mine->ladderId) return grade;
  }
  return nullptr;
}

Ref<SD_Ladder> TD_Ladder::GetNextSeed() const {
  for (const Ref<SD_Ladder>& grade : MainData::sd_allseeds()->ladder()) {
    // The first match wins, so the rows must run by rising cup. With grades at 100, 200 and 300, a
    // cup of 200 gives 300, as an equal cup is not above.
    if (grade->cup > cup) return grade;
  }
  return nullptr;
}

Ref<SD_Ladder> TD_Ladder::GetChampionSeed() const {
  const List<Ref<SD_Ladder>>& grades = MainData::sd_allseeds()->ladder();
  return grades.Count() > 0 ? grades[grades.Count() - 1] : nullptr;
}

}  // namespace game
