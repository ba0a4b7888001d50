// Catching pets on the real map, and the cat-catching game.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// A pet found by the radar or caught by itself.
class TD_CatchSearchPet : public Base_TickData {
  TYPE(TD_CatchSearchPet, Base_TickData)
  RECORD_KEY(Id)
  FIELD(pId, int);
  FIELD(Id, int);
  FIELD(pLevel, int);
  FIELD(catchRate, int);  // percent
  FIELD(angle, int);      // on the radar, in hundredths of a degree
  FIELD(useBall, int);
  FIELD(catched, int);
  FIELD(exp, int);
  FIELD(times, int);
};

class TD_CatchActPet : public Base_TickData {
  TYPE(TD_CatchActPet, Base_TickData)
  RECORD_KEY()
  FIELD(pId, int);
  FIELD(endTime, int);
};

class TD_Catch : public Base_TickData {
  TYPE(TD_Catch, Base_TickData)
  RECORD_KEY()
  FIELD(cdEndTime, int);
  FIELD(cdIsRed, bool);
  FIELD(allpets, String);
  FIELD(pets, List<Ref<TD_CatchSearchPet>>);
  FIELD(actAllPets, List<Ref<TD_CatchActPet>>);
};

class TD_CatchCatRanking : public Base_TickData {
  TYPE(TD_CatchCatRanking, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(maxStage, int);
  FIELD(totalStep, int);
  FIELD(sId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(lv, int);
  FIELD(totalTime, int);
  FIELD(rank, int);
};

class TD_CatchCat : public Base_TickData {
  TYPE(TD_CatchCat, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(sTime, int);
  FIELD(eTime, int);
  FIELD(rebornTimes, int);
  FIELD(rTime, int);
  FIELD(isEntry, int);
  FIELD(maxStage, int);
  FIELD(totalStep, int);
  FIELD(pets, String);
  FIELD(myActNo, int);
  FIELD(ranking, List<Ref<TD_CatchCatRanking>>);
};

}  // namespace game
