// Name cards: what players see of each other, with messages and flowers.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// The card holds these three only through Ref, so declaring them is enough here; code that reads
// their fields must include their own headers.
class GD_Role;
class TD_Couple;
class TD_FightRole;

class TD_NameCard_FlowerLogs : public Base_TickData {
  TYPE(TD_NameCard_FlowerLogs, Base_TickData)
  RECORD_KEY()
  FIELD(Id, int);
  FIELD(time, int);
  FIELD(myuId, int);
  FIELD(sId, int);
  FIELD(uId, String);  // text, unlike every other uId
  FIELD(uName, String);
  FIELD(count, int);
  FIELD(got, int);
};

class TD_NameCard_Flower : public Base_TickData {
  TYPE(TD_NameCard_Flower, Base_TickData)
  RECORD_KEY()
  FIELD(uId, int);
  FIELD(flower, int);
  FIELD(times, int);
  FIELD(lastDay, int);
  FIELD(logs, List<Ref<TD_NameCard_FlowerLogs>>);
};

class TD_NameCard_Msgs : public Base_TickData {
  TYPE(TD_NameCard_Msgs, Base_TickData)
  RECORD_KEY(Id)
  FIELD(Id, int);
  FIELD(myuId, int);
  FIELD(sId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(time, int);
  FIELD(msg, String);
};

class TD_NameCard : public Base_TickData {
  TYPE(TD_NameCard, Base_TickData)
  RECORD_KEY()
  FIELD(sId, int);
  FIELD(uId, int);
  FIELD(uName, String);
  FIELD(gId, int);
  FIELD(gName, String);
  FIELD(uLv, int);
  FIELD(uAvatar, String);
  FIELD(sex, int);
  FIELD(nation, String);
  FIELD(level, int);
  FIELD(rep, int);
  FIELD(vipLv, int);
  FIELD(money, int);
  FIELD(blacklist, String);
  FIELD(mentorMorality, int);
  // A map by int, unlike the flower logs, which are a plain list, so one message can be fetched
  // without a walk.
  FIELD(msgs, Map<int, Ref<TD_NameCard_Msgs>>);
  // A Ref can be empty, so code that follows this one or the three below it should test it first.
  FIELD(myflower, Ref<TD_NameCard_Flower>);
  FIELD(fightInfo, Ref<TD_FightRole>);
  FIELD(myCouple, Ref<TD_Couple>);
  FIELD(master, Ref<GD_Role>);
  FIELD(title1, String);
};

// Has the same four number fields as TD_NameCard_Flower, but no logs, and uId is its record key.
class TD_Flower : public Base_TickData {
  TYPE(TD_Flower, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(flower, int);
  FIELD(times, int);
  FIELD(lastDay, int);
};

class TD_FlowerRank : public Base_TickData {
  TYPE(TD_FlowerRank, Base_TickData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(flower, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
  FIELD(sId, int);
};

// An entry has no field for its place, so only its position in the list or its flower count can
// tell it.
class TD_FlowerRanks : public Base_TickData {
  TYPE(TD_FlowerRanks, Base_TickData)
  RECORD_KEY()
  FIELD(ranks, List<Ref<TD_FlowerRank>>);
};

}  // namespace game
