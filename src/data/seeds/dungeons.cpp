#include "data/seeds/dungeons.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_DunEnemy)
REGISTER_SEED(SD_DunArea)
REGISTER_SEED(SD_DunDungeon)
REGISTER_SEED(SD_DunDiff)
REGISTER_SEED(SD_Dungeon)
REGISTER_SEED(SD_FurnaceDoor)
REGISTER_SEED(SD_Furnace)
REGISTER_SEED(SD_Gate)

}  // namespace game
