// One master and one apprentice.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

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
};

}  // namespace game
