/*
 * Registers the two skill records and ties a skill to its row and its experience thresholds in the
 * tables.
 */
#include "data/player/role_skill.h"

#include "data/player/rows.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(TD_RoleSkill, "kestrin.palu.data.gs.TD_RoleSkill")
REGISTER(TD_RoleSkillGM, "kestrin.palu.data.gs.TD_RoleSkillGM")

Ref<SD_RoleSkill> TD_RoleSkill::seed() const {
  return RowOf(MainData::sd_allseeds()->roleSkill_map(), rkId, "TD_RoleSkill.rkId");
}

Vec2 TD_RoleSkill::GetCurExp() const {
  const Ref<SD_RoleSkillOther>& table = MainData::sd_allseeds()->roleSkillOther();
  if (!table || !table->LvExp.Has(lv + 1)) return {};
  // With 100 for lv and 250 for lv + 1, exp 160 gives 60 of 150.
  int start = table->LvExp.Get(lv);
  return {float(exp - start), float(table->LvExp.Get(lv + 1) - start)};
}

void TD_RoleSkill::SettingEx(const Ref<TD_RoleSkill>& newData) {
  uId = newData->uId;
  rkId = newData->rkId;
  lv = newData->lv;
  exp = newData->exp;
  index = newData->index;
  // The state on the screen is carried over as well.
  state_ = newData->state_;
}

}  // namespace game
