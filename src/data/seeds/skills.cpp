/*
 * Finds names for skills and contracts and reads the numbers behind research. Names come from
 * MainData by id. A research row's effect text is split at ':' into attribute and value, and its
 * point cost follows from A, B and C; bad data is reported with the row's techId and replaced by a
 * usable number.
 */
#include "data/seeds/skills.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/rows.h"
#include "data/seeds/bad_text.h"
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

String SD_Skill::Name() const {
  return MainData::GetIdentifyName(skillId);
}
String SD_Skill::GetSkillName(int id) {
  Ref<SD_Skill> row = MainData::sd_allseeds()->skill_map().Get(id);
  // An id without a row gets a placeholder text.
  return row ? row->Name() : Lng::GetText("Pet.没有名字");
}
String SD_BdSkill::Name() const {
  return MainData::GetIdentifyName(bdsId);
}
String SD_Contract::Name() const {
  return MainData::GetIdentifyName(contractId);
}

String SD_Tech::GetEffectType() const {
  return ToLower(Trim(Split(effect, ':')[0]));
}

int SD_Tech::GetEffectValue() const {
  auto parts = Split(effect, ':');
  // A missing value and one that isn't a number both end up as 0, after a report.
  auto value = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  if (!value) ReportBadText("Tech", techId, "effect", effect);
  return value.value_or(0);
}

int SD_Tech::GetPoint(int level) const {
  if (C == 0) {
    ReportBadText("Tech", techId, "C", "0");
    return A;
  }
  // The division drops the fraction: A 100, B 3, C 4 at level 5 give 100 + 75 / 4 = 118.
  return A + int(int64_t(level * level * B) / C);
}

}  // namespace game
