#include "data/seeds/competition.h"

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

}  // namespace game
