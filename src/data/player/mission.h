// Missions, login notices and rewards that wait to be taken.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class TD_MissionRunning : public Base_TickData {
  TYPE(TD_MissionRunning, Base_TickData)
  RECORD_KEY(mId)
  FIELD(mId, int);
  FIELD(mFile, String);
  FIELD(isView, bool);
};

class TD_Mission : public Base_TickData {
  TYPE(TD_Mission, Base_TickData)
  RECORD_KEY()
  FIELD(finished, String);
  FIELD(runing, List<Ref<TD_MissionRunning>>);  // spelled so on the wire
};

// One mission's progress as reported to the server.
class RE_Mission : public Base_TickData {
  TYPE(RE_Mission, Base_TickData)
  RECORD_KEY()
  FIELD(id, int);
  FIELD(isView, int);
  FIELD(mFile, String);
};

class TD_Notice : public Base_TickData {
  TYPE(TD_Notice, Base_TickData)
  RECORD_KEY(mId)
  FIELD(mId, int);
  FIELD(startTime, int);
  FIELD(endTime, int);
  FIELD(mIndex, int);
  FIELD(mSubject, String);
  FIELD(mContext, String);
  FIELD(mImg, String);
};

class TD_NoviceLvReward : public Base_TickData {
  TYPE(TD_NoviceLvReward, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(reward1, int);
  FIELD(reward2, int);
  FIELD(reward3, int);
};

class TD_Pay_MFirst : public Base_TickData {
  TYPE(TD_Pay_MFirst, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(rTime, int);
  FIELD(L1, int);
  FIELD(L2, int);
  FIELD(L3, int);
  FIELD(L4, int);
  FIELD(L5, int);
};

// For every player of the server.
class TD_RewardEntire : public Base_TickData {
  TYPE(TD_RewardEntire, Base_TickData)
  RECORD_KEY()
  FIELD(rId, int);
  FIELD(bp, String);
  FIELD(system, String);
  FIELD(rewardNormal, String);
  FIELD(rewardEspecial, String);
  FIELD(rewardDesc, String);
  FIELD(reason, String);
  FIELD(startDateline, int);
  FIELD(endDateline, int);
  FIELD(regDateline, int);  // only for players registered by then; 0 for all
};

// For this player.
class TD_RewardPrivate : public Base_TickData {
  TYPE(TD_RewardPrivate, Base_TickData)
  RECORD_KEY()
  FIELD(id, int);
  FIELD(uId, int);
  FIELD(reward, String);
  FIELD(desc, String);
  FIELD(dateline, int);
  FIELD(reason, String);
};

}  // namespace game
