/*
 * Gives the league's start and end from the player's own ladder data rather than from a table, and
 * picks a league reward by rank.
 */
#include "data/seeds/competition.h"

#include "core/main_data.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_CsFight)
REGISTER_SEED(SD_NewFightTime)
REGISTER_SEED(SD_NewFightEnroll)
REGISTER_SEED(SD_NewFightMass)
REGISTER_SEED(SD_NewFightFinal)
REGISTER_SEED(SD_NewFight)
REGISTER_SEED(SD_MasterFightGroup)
REGISTER_SEED(SD_MasterFightEnroll)
REGISTER_SEED(SD_MasterFightMass)
REGISTER_SEED(SD_MasterFightFinal)
REGISTER_SEED(SD_MasterFight)
REGISTER_SEED(SD_Ladder)
REGISTER_SEED(SD_LadderOther)
REGISTER_SEED(SD_LadderLeagueReward)
REGISTER_SEED(SD_ArenaAddFightFBPrice)

static Ref<TD_LadderLeagueTime> PlayersLeague() {
  const Ref<TD_Ladder>& ladder = MainData::role->myLadder;
  // A fresh object replaces missing league data, so both callers can read its times without a
  // test.
  return ladder && ladder->leagueTime ? ladder->leagueTime : New<TD_LadderLeagueTime>();
}
int SD_LadderOther::联赛开始时间() const {
  return PlayersLeague()->sTime;
}
int SD_LadderOther::联赛结束时间() const {
  return PlayersLeague()->eTime;
}

int SD_LadderLeagueReward::GetFBMoneyByRank(int rank) const {
  if (rank == 1) return top1;
  // Each limit belongs to the better band: rank 10 gives top10, 11 gives top50, 101 gives other.
  return rank <= 10 ? top10 : rank <= 50 ? top50 : rank <= 100 ? top100 : other;
}

}  // namespace game
