// A side's trainer skills and the rounds until each can be used again.
#pragma once

#include <vector>

#include "engine/object/object.h"

namespace game {

class FightReportRole;
class FightReportRSkill;

class RoleSkillDataItem : public engine::Object {
 public:
  int ResId = 0;
  int Lv = 0;
  int CD = 0;
  int oriCD = 0;
  int maxCD = 0;  // it counts down from here

  void Parse(const FightReportRSkill& skill);
  void Reset() { CD = maxCD = oriCD; }
  float Left() const { return maxCD == 0 ? 0 : float(CD) / float(maxCD); }
};

class RoleSkillData {
 public:
  std::vector<engine::Ref<RoleSkillDataItem>> rSkills;

  void Parse(const FightReportRole& side);
  void Update(int skill, int cd);  // when it is used
  void NextRound();
  void Reset();
};

}  // namespace game
