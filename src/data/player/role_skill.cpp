#include "data/player/role_skill.h"

namespace game {

REGISTER(TD_RoleSkill, "kestrin.palu.data.gs.TD_RoleSkill")
REGISTER(TD_RoleSkillGM, "kestrin.palu.data.gs.TD_RoleSkillGM")

}  // namespace game
