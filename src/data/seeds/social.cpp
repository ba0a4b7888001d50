/*
 * Registers the social record types under a shared prefix plus the class name, so renaming a class
 * also changes the name by which documents tag its rows.
 */
#include "data/seeds/social.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_CsChatHornPrice)
REGISTER_SEED(SD_CsChat)
REGISTER_SEED(SD_Couple)
REGISTER_SEED(SD_GuildBase)
REGISTER_SEED(SD_GuildDinner)
REGISTER_SEED(SD_GuildMem)
REGISTER_SEED(SD_GuildPet)
REGISTER_SEED(SD_GuildSeven)
REGISTER_SEED(SD_GuildShop)
REGISTER_SEED(SD_Guild)
REGISTER_SEED(SD_GBossBbeginTimeEx)
REGISTER_SEED(SD_GBossBoss)
REGISTER_SEED(SD_GBossTopRewards)
REGISTER_SEED(SD_GBoss)
REGISTER_SEED(SD_MentorChushi)
REGISTER_SEED(SD_Mentor)

}  // namespace game
