#include "data/seeds/skills.h"

#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Skill)
REGISTER_SEED(SD_BdSkill)
REGISTER_SEED(SD_Tech)
REGISTER_SEED(SD_Contract)
REGISTER_SEED(SD_RoleSkill)
REGISTER_SEED(SD_RoleSkillRigLv)
REGISTER_SEED(SD_RoleSkillBuyTimes)
REGISTER_SEED(SD_RoleSkillBuyHDL)
REGISTER_SEED(SD_RoleSkillOther)

}  // namespace game
