/*
 * Keeps the cooldowns of one side's trainer skills, from the report's values through use and
 * rounds back to the start.
 */
#include "battle/trainer/role_skill_data.h"

#include <algorithm>

#include "battle/report/fight_report.h"

namespace game {

void RoleSkillDataItem::Parse(const FightReportRSkill& skill) {
  ResId = skill.RSId;
  Lv = skill.Lv;
  // A CD of 3 in the report starts as 2 here.
  CD = oriCD = maxCD = skill.CD - 1;
}

void RoleSkillData::Parse(const FightReportRole& side) {
  rSkills.clear();
  for (const Ref<FightReportRSkill>& skill : side.RSkills) {
    if (!skill) continue;
    rSkills.push_back(New<RoleSkillDataItem>());
    rSkills.back()->Parse(*skill);
  }
}

void RoleSkillData::Update(int skill, int cd) {
  for (const auto& item : rSkills) {
    // maxCD changes too, so Left() starts again from 1; oriCD stays for Reset.
    if (item->ResId == skill) item->CD = item->maxCD = cd;
  }
}

void RoleSkillData::NextRound() {
  for (const auto& item : rSkills) item->CD = std::max(0, item->CD - 1);
}

void RoleSkillData::Reset() {
  for (const auto& item : rSkills) item->Reset();
}

}  // namespace game
