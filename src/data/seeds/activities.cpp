#include "data/seeds/activities.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_YellowExchangeFB)
REGISTER_SEED(SD_Yellow)
REGISTER_SEED(SD_Flower)
REGISTER_SEED(SD_FruitOpeningTime)
REGISTER_SEED(SD_FruitItem)
REGISTER_SEED(SD_Fruit)
REGISTER_SEED(SD_MagicSpaceCellFBPrice)
REGISTER_SEED(SD_MagicSpaceNPC)
REGISTER_SEED(SD_MagicSpaceRefreshNPC)
REGISTER_SEED(SD_MagicSpaceItem)
REGISTER_SEED(SD_MagicSpace)
REGISTER_SEED(SD_MeditationItem)
REGISTER_SEED(SD_Meditation)
REGISTER_SEED(SD_MineBuyMineTimes)
REGISTER_SEED(SD_MineItem)
REGISTER_SEED(SD_Mine)
REGISTER_SEED(SD_ActMine)
REGISTER_SEED(SD_EscortRob)
REGISTER_SEED(SD_EscortNPC)
REGISTER_SEED(SD_Escort)
REGISTER_SEED(SD_BreedCellFBPrice)
REGISTER_SEED(SD_Breed)
REGISTER_SEED(SD_LevelRush)
REGISTER_SEED(SD_CaiShenReward)
REGISTER_SEED(SD_CaiShen)
REGISTER_SEED(SD_OnlineReward)

}  // namespace game
