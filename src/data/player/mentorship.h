// One master and one apprentice.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class GD_Role;

class TD_MentorShip : public Base_TickData {
  TYPE(TD_MentorShip, Base_TickData)
  RECORD_KEY(id)
  FIELD(index, int);
  FIELD(id, int);
  FIELD(uIdM, int);  // master
  FIELD(sIdM, int);
  FIELD(uIdA, int);  // apprentice
  FIELD(sIdA, int);
  FIELD(closeness, int);
  FIELD(dateline, int);
  FIELD(levelStart, int);
  FIELD(levelLastMM, int);  // apprentice's level when morality was last claimed, 0 before
  FIELD(status, int);
  FIELD(cgStartDateline, int);  // when the master last taught
  FIELD(cgSuccDateline, int);   // when the apprentice last accepted

  Ref<GD_Role> master() const;  // none until the partners are loaded
  Ref<GD_Role> disciple() const;
  bool Is今日已传道() const;
  bool Is可以传道() const { return !Is今日已传道(); }
  bool Is今日已接受传道() const;
  bool Is可以接受传功() const { return !Is今日已接受传道() && Is今日已传道(); }
  // Days without teaching or learning since the last time.
  int Get上一次连续旷工天数() const;
  int Get上一次连续旷课天数() const;
  // The apprentice's effort; 0 while the apprentice is not loaded, like the morality points.
  int Get努力值() const;
  int Get努力值上限() const { return 600 - levelStart * 10; }
  int Get标准努力值上限() const { return 550; }
  int Get累计师德() const;
  bool Is可以领取累计师德() const;
};

}  // namespace game
