// Tournaments, the ladder and sparring.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Rewards appear below only as Ref<SD_Reward>, so a declaration is enough here; code that reads a
// reward's fields needs its full definition.
class SD_Reward;

class SD_CsFight : public Base_SeedData {
  TYPE(SD_CsFight, Base_SeedData)
  FIELD(cdFBPrice, int);
  FIELD(cdTimeUnit, int);
};

class SD_NewFightTime : public Base_SeedData {
  TYPE(SD_NewFightTime, Base_SeedData)
  FIELD(w, int);
  FIELD(h, int);
  FIELD(m, int);
  FIELD(h1, int);
  FIELD(m1, int);
  FIELD(h2, int);
  FIELD(m2, int);
};

// The two times are rows of SD_NewFightTime, not plain numbers as in SD_MasterFightEnroll, so code
// written for one kind of enrolment cannot read the other.
class SD_NewFightEnroll : public Base_SeedData {
  TYPE(SD_NewFightEnroll, Base_SeedData)
  FIELD(MinLv, int);
  FIELD(startTime, Ref<SD_NewFightTime>);
  FIELD(endTime, Ref<SD_NewFightTime>);
  FIELD(Reward, Ref<SD_Reward>);
};

// step is in minutes
class SD_NewFightMass : public Base_SeedData {
  TYPE(SD_NewFightMass, Base_SeedData)
  FIELD(startTime, Ref<SD_NewFightTime>);
  FIELD(step, int);
};

// Has the same two fields as SD_NewFightMass, but SD_NewFight holds a map of these and just one
// mass row.
class SD_NewFightFinal : public Base_SeedData {
  TYPE(SD_NewFightFinal, Base_SeedData)
  FIELD(startTime, Ref<SD_NewFightTime>);
  FIELD(step, int);
};

class SD_NewFight : public Base_SeedData {
  TYPE(SD_NewFight, Base_SeedData)
  FIELD(isOpen, bool);
  FIELD(Enroll, Ref<SD_NewFightEnroll>);
  FIELD(Mass, Ref<SD_NewFightMass>);
  // Look a final up by its key; nothing here promises that the keys run 0, 1, 2 without gaps.
  FIELD(Finals, Map<int, Ref<SD_NewFightFinal>>);
  // Every place or bracket has a field of its own, so a new bracket needs a new field as well as a
  // change in the code that picks the reward.
  FIELD(No1, Ref<SD_Reward>);
  FIELD(No2, Ref<SD_Reward>);
  FIELD(No3, Ref<SD_Reward>);
  FIELD(No8, Ref<SD_Reward>);
  FIELD(No16, Ref<SD_Reward>);
  FIELD(NoN, Ref<SD_Reward>);
  // No1Fellow and No1Master have no counterpart in SD_MasterFight, so code that serves both
  // tournaments cannot count on them.
  FIELD(No1Fellow, Ref<SD_Reward>);
  FIELD(No1Master, Ref<SD_Reward>);
  FIELD(Desc, String);
};

class SD_MasterFightGroup : public Base_SeedData {
  TYPE(SD_MasterFightGroup, Base_SeedData)
  FIELD(name, String);
  FIELD(mday, int);
  FIELD(MinLv, int);
  FIELD(MaxLv, int);
};

class SD_MasterFightEnroll : public Base_SeedData {
  TYPE(SD_MasterFightEnroll, Base_SeedData)
  FIELD(startTime, int);
  FIELD(endTime, int);
  FIELD(Reward, Ref<SD_Reward>);
};

// step is in minutes
class SD_MasterFightMass : public Base_SeedData {
  TYPE(SD_MasterFightMass, Base_SeedData)
  FIELD(startTime, int);
  // showTime and endTime have no counterpart in SD_NewFightMass, which has a start and a step
  // alone.
  FIELD(showTime, int);
  FIELD(endTime, int);
  FIELD(step, int);
};

class SD_MasterFightFinal : public Base_SeedData {
  TYPE(SD_MasterFightFinal, Base_SeedData)
  FIELD(startTime, int);
  FIELD(step, int);
};

class SD_MasterFight : public Base_SeedData {
  TYPE(SD_MasterFight, Base_SeedData)
  FIELD(isOpen, bool);
  // A list, so one tournament can hold several groups, each with its own level range and mday.
  // SD_NewFight has no groups and a single MinLv in its enrolment.
  FIELD(Group, List<Ref<SD_MasterFightGroup>>);
  FIELD(Enroll, Ref<SD_MasterFightEnroll>);
  FIELD(Mass, Ref<SD_MasterFightMass>);
  FIELD(Finals, Map<int, Ref<SD_MasterFightFinal>>);
  FIELD(No1, Ref<SD_Reward>);
  FIELD(No2, Ref<SD_Reward>);
  FIELD(No3, Ref<SD_Reward>);
  FIELD(No8, Ref<SD_Reward>);
  FIELD(No16, Ref<SD_Reward>);
  FIELD(NoN, Ref<SD_Reward>);
  FIELD(Desc, String);
};

class SD_Ladder : public Base_SeedData {
  TYPE(SD_Ladder, Base_SeedData)
  FIELD(ladderId, int);
  FIELD(name, String);
  FIELD(cup, int);
  FIELD(Gold, int);
  FIELD(Orange, int);
};

class SD_LadderOther : public Base_SeedData {
  TYPE(SD_LadderOther, Base_SeedData)
  FIELD(buyTimesMax, int);
  FIELD(buyTimesFB, int);
  FIELD(cdTime, int);
  FIELD(cdFBPrice, int);
  FIELD(cdTimeUnit, int);
  FIELD(minStarTime, int);
  FIELD(finishStarNum, int);
  // sTime and eTime belong to this row. For the player's own league call the two methods below
  // instead.
  FIELD(sTime, int);
  FIELD(eTime, int);
  // An int, while isOpen of both tournaments is a bool.
  FIELD(isOpen, int);
  FIELD(topNum, int);
  FIELD(leagueDesc, String);

  // Of the player's own league, not of this row.
  int 联赛开始时间() const;
  int 联赛结束时间() const;
};

// Diamonds by rank.
class SD_LadderLeagueReward : public Base_SeedData {
  TYPE(SD_LadderLeagueReward, Base_SeedData)
  FIELD(ladderId, int);
  FIELD(top1, int);
  FIELD(top10, int);
  FIELD(top50, int);
  FIELD(top100, int);
  FIELD(other, int);

  // The amounts are separate fields, not a map by rank; going through this method keeps the choice
  // of bracket in one place.
  int GetFBMoneyByRank(int rank) const;
};

class SD_ArenaAddFightFBPrice : public Base_SeedData {
  TYPE(SD_ArenaAddFightFBPrice, Base_SeedData)
  FIELD(A, int);
};

}  // namespace game
