// Skills of pets and of the player, research and soul contracts.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// An active skill.
class SD_Skill : public Base_SeedData {
  TYPE(SD_Skill, Base_SeedData)
  FIELD(skillId, int);
  FIELD(desc, String);

  String Name() const;
  static String GetSkillName(int id);
};

// A passive skill and its value at each of its five levels.
class SD_BdSkill : public Base_SeedData {
  TYPE(SD_BdSkill, Base_SeedData)
  FIELD(bdsId, int);
  FIELD(desc, String);
  FIELD(lv1, float);
  FIELD(lv2, float);
  FIELD(lv3, float);
  FIELD(lv4, float);
  FIELD(lv5, float);

  String Name() const;
};

// Research: raises one attribute of every pet of the player.
class SD_Tech : public Base_SeedData {
  TYPE(SD_Tech, Base_SeedData)
  FIELD(techId, int);
  FIELD(effect, String);  // attribute and value for each level, "hp:25"
  FIELD(level, int);      // player level needed
  FIELD(A, int);
  FIELD(B, int);
  FIELD(C, int);
  FIELD(desc, String);

  String GetEffectType() const;  // lower case
  int GetEffectValue() const;
  int GetPoint(int level) const;  // crystals for the step after this level
};

// A level of the soul contract between the player and one pet.
class SD_Contract : public Base_SeedData {
  TYPE(SD_Contract, Base_SeedData)
  FIELD(contractId, int);
  FIELD(soul, int);   // soul points to reach it
  FIELD(level, int);  // pet level needed
  FIELD(HP, int);     // added by this row; a contract has that of all rows up to its own

  String Name() const;
};

class SD_RoleSkill : public Base_SeedData {
  TYPE(SD_RoleSkill, Base_SeedData)
  FIELD(Id, int);
  FIELD(name, String);
  FIELD(cd0, int);
  FIELD(cd1, int);
  FIELD(desc, String);
};

class SD_RoleSkillRigLv : public Base_SeedData {
  TYPE(SD_RoleSkillRigLv, Base_SeedData)
  FIELD(lv, int);
  FIELD(num, int);
};

class SD_RoleSkillBuyTimes : public Base_SeedData {
  TYPE(SD_RoleSkillBuyTimes, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
  FIELD(Times, int);
};

class SD_RoleSkillBuyHDL : public Base_SeedData {
  TYPE(SD_RoleSkillBuyHDL, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
};

class SD_RoleSkillOther : public Base_SeedData {
  TYPE(SD_RoleSkillOther, Base_SeedData)
  FIELD(LvExp, Map<int, int>);
  FIELD(RigLv, List<Ref<SD_RoleSkillRigLv>>);
  FIELD(HoldNum, int);
  FIELD(PreviewFBPrice, int);
  FIELD(BuyTimes, Ref<SD_RoleSkillBuyTimes>);
  FIELD(BuyHDL, Ref<SD_RoleSkillBuyHDL>);
  FIELD(EnergyMax, int);
};

}  // namespace game
