// Another player's fighting line-up, with the numbers as the server computed them.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_Artifact;
class TD_Gem;
class TD_Pet;

class TD_FightPet : public Base_TickData {
  TYPE(TD_FightPet, Base_TickData)
  RECORD_KEY()
  FIELD(QS, int);
  FIELD(pId, int);
  FIELD(pLevel, int);
  FIELD(starLevel, int);
  FIELD(HP, int);
  FIELD(PG, int);
  FIELD(PF, int);
  FIELD(JG, int);
  FIELD(JF, int);
  FIELD(FG, int);
  FIELD(FF, int);
  FIELD(BJ, int);
  FIELD(RX, int);
  FIELD(MZ, int);
  FIELD(SB, int);
  FIELD(PJ, int);
  FIELD(GD, int);
  FIELD(BS, int);
  FIELD(ZL, int);  // fighting power
  FIELD(JZ, int);  // active skill
  FIELD(bdSkills, List<int>);
  FIELD(gems, List<Ref<TD_Gem>>);
  FIELD(artifacts, List<Ref<TD_Artifact>>);
  FIELD(contractId, int);  // below 1 for none

  const Ref<TD_Pet>& baseInfo() const { return baseInfo_; }  // the whole pet, from the same document
  void SetBaseInfo(Ref<TD_Pet> pet) { baseInfo_ = std::move(pet); }
  String getShenQiInfo() const;  // its artifacts, as one line of coloured names
  String GetGemsInfo() const;
  String Get灵魂契约() const;

 private:
  Ref<TD_Pet> baseInfo_;
};

class TD_FightRole : public Base_TickData {
  TYPE(TD_FightRole, Base_TickData)
  RECORD_KEY(uId)
  FIELD(sId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uLv, int);
  FIELD(uAvatar, String);
  FIELD(pets, List<Ref<TD_FightPet>>);
  FIELD(XG, int);
  FIELD(ZL, int);
  FIELD(rskills, List<int>);
  FIELD(cup, int);
};

}  // namespace game
