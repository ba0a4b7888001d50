// The player's guild: members, buildings, shop and activities.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

enum class GuildMemPosEnum { 成员, 管理员, 会长 };

class TD_GuildMem : public Base_TickData {
  TYPE(TD_GuildMem, Base_TickData)
  RECORD_KEY(gId, uId)
  FIELD(gId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(uLv, int);
  FIELD(jTime, int);
  FIELD(pos, GuildMemPosEnum);
  FIELD(exp, int);
  FIELD(lastDay, int);
  FIELD(expDataline, int);  // when the contribution counters last changed
  FIELD(expTimes, int);
  FIELD(leftExpTimes, int);  // gold contributions left today
  FIELD(dayTag, String);     // activities joined today
  FIELD(buildFB, int);       // diamonds for a contribution after those
  FIELD(lastActivity, int);
  FIELD(cup, int);
  FIELD(sId, int);
  FIELD(wLv, int);
};

class TD_GuildBuilding : public Base_TickData {
  TYPE(TD_GuildBuilding, Base_TickData)
  RECORD_KEY()
  FIELD(bType, String);
  FIELD(bName, String);
  FIELD(lv, int);
  FIELD(lvMax, int);
  FIELD(exp, int);
  FIELD(expMax, int);
  FIELD(buildMoney, int);
  FIELD(memMax, int);
  FIELD(petMax, int);
};

class TD_Guild : public Base_TickData {
  TYPE(TD_Guild, Base_TickData)
  RECORD_KEY(gId)
  FIELD(gId, int);
  FIELD(gName, String);
  FIELD(rank, int);
  FIELD(uId, int);  // leader
  FIELD(uName, String);
  FIELD(cTime, int);
  FIELD(gLv, int);
  FIELD(exp, int);
  FIELD(memCount, int);
  FIELD(memMax, int);
  FIELD(mems, Map<int, Ref<TD_GuildMem>>);
  FIELD(notice, String);
  FIELD(desc, String);
  FIELD(builds, Map<String, Ref<TD_GuildBuilding>>);
  FIELD(lastTime, int);
};

class TD_GuildShop : public Base_TickData {
  TYPE(TD_GuildShop, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(items, String);
  FIELD(itemsHad, String);
  FIELD(resetDateline, int);
  FIELD(exp1, int);
};

class TD_GuildJoinApply : public Base_TickData {
  TYPE(TD_GuildJoinApply, Base_TickData)
  RECORD_KEY(gId, uId)
  FIELD(gId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(uLv, int);
  FIELD(cTime, int);
};

// The void rift.
class TD_GuildAct7 : public Base_TickData {
  TYPE(TD_GuildAct7, Base_TickData)
  RECORD_KEY()
  FIELD(gId, int);
  FIELD(uIds, String);
  FIELD(repRward, int);
};

class TD_GuildActDinner : public Base_TickData {
  TYPE(TD_GuildActDinner, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(gId, int);
  FIELD(uIds, String);
  FIELD(eTime, int);
};

class TD_GuildActDinnerReward : public Base_TickData {
  TYPE(TD_GuildActDinnerReward, Base_TickData)
  RECORD_KEY()
  FIELD(manaDelta, int);
  FIELD(repDelta, int);
};

// A pet in the foster house.
class TD_GuildActPetDetail : public Base_TickData {
  TYPE(TD_GuildActPetDetail, Base_TickData)
  RECORD_KEY()
  FIELD(mypId, int);
  FIELD(sTime, int);
  FIELD(sPLv, int);
  FIELD(time, int);
  FIELD(expMultiple, int);
};

class TD_GuildActPet : public Base_TickData {
  TYPE(TD_GuildActPet, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(gId, int);
  FIELD(pets, Map<int, Ref<TD_GuildActPetDetail>>);
};

}  // namespace game
