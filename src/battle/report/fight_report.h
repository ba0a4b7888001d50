// A battle as the game server computed it: who stood where, what happened in which order, who won.
//
// The client never decides who hits whom. It plays `process`, whose entries round_item.h reads.
#pragma once

#include "core/bon/bon.h"
#include "core/reflect/base_data.h"

namespace game {

class FightReportPet : public Base_TickData {
  TYPE(FightReportPet, Base_TickData)
  RECORD_KEY()
  FIELD(ResId, int);  // species
  FIELD(Name, String);
  FIELD(Level, int);
  FIELD(HPMax, int);
  FIELD(HP, int);        // at the start
  FIELD(HpRemain, int);  // at the end
  FIELD(QiShi, int);     // momentum at the start; 100 is full
  FIELD(JueZhaoId, int);
  FIELD(ZhiYeId, int);  // 0: that of the species
};

// A skill of the trainer.
class FightReportRSkill : public Base_TickData {
  TYPE(FightReportRSkill, Base_TickData)
  RECORD_KEY()
  FIELD(RSId, int);
  FIELD(Lv, int);
  FIELD(CD, int);  // rounds at the start
};

class FightReportRole : public Base_TickData {
  TYPE(FightReportRole, Base_TickData)
  RECORD_KEY()
  FIELD(sId, int);
  FIELD(uId, int);  // 0: monsters without a player
  FIELD(uName, String);
  FIELD(uLv, int);
  FIELD(uAvatar, String);
  FIELD(XianGong, int);                        // the higher one strikes first
  FIELD(Monsters, List<Ref<FightReportPet>>);  // by slot, none for an empty one
  FIELD(RSkills, List<Ref<FightReportRSkill>>);
  FIELD(cup, int);
  FIELD(ZL, int);  // power
};

class FightReport : public Object {
 public:
  // `changePos`: the sides change places, and so does the winner.
  explicit FightReport(BonDocument document, bool changePos = false);

  Ref<FightReportRole> a, b;
  BonArray process = nullptr;
  bool win = false;  // side A won
  int score = 0;     // stars
  int crown = 0;
  BonDocument report = nullptr;  // what was read
  String fault;                  // what makes the report unfit to be played; none for a sound one

 private:
  void Read(bool changePos);
};

}  // namespace game
