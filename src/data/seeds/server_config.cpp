#include "data/seeds/server_config.h"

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

}  // namespace game
