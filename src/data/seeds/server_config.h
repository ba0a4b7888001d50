// What the servers configure: every reply may change a part of it.
#pragma once

#include <vector>

#include "core/reflect/base_data.h"

namespace game {

enum class SD_ServerStatusEnum { 无 = 0, 火爆 = 1, 新 = 2, 维护 = 3 };

// A world server.
class SD_GW : public Base_SeedData {
  TYPE(SD_GW, Base_SeedData)
  FIELD(wId, int);
  FIELD(url, String);
};

// A game server; url is its host, wId its world.
class SD_Server : public Base_SeedData {
  TYPE(SD_Server, Base_SeedData)
  FIELD(serverId, int);
  FIELD(name, String);
  FIELD(url, String);
  FIELD(status, SD_ServerStatusEnum);
  FIELD(wId, int);
  FIELD(platform, String);
  FIELD(clientVer, int);
};

class SD_ReviewVer : public Base_SeedData {
  TYPE(SD_ReviewVer, Base_SeedData)
  FIELD(AppStore, int);
  FIELD(Normal, int);
};

class SD_SCode : public Base_SeedData {
  TYPE(SD_SCode, Base_SeedData)
  FIELD(isOpen, bool);
};

class SD_Forum : public Base_SeedData {
  TYPE(SD_Forum, Base_SeedData)
  FIELD(url, String);
  FIELD(isOpen, bool);
  FIELD(maxVersion, int);
};

class SD_InviCode : public Base_SeedData {
  TYPE(SD_InviCode, Base_SeedData)
  FIELD(isOpen, bool);
};

class SD_AddFriend : public Base_SeedData {
  TYPE(SD_AddFriend, Base_SeedData)
  FIELD(isOpen, bool);
};

class SD_Friends : public Base_SeedData {
  TYPE(SD_Friends, Base_SeedData)
  FIELD(MaxNum, int);
};

class SD_NewFight2Time : public Base_SeedData {
  TYPE(SD_NewFight2Time, Base_SeedData)
  FIELD(_1, int);
  FIELD(_4, int);
  FIELD(_8, int);
  FIELD(_16, int);
  FIELD(Eligibility, int);
  FIELD(EligibilityEnd, int);
  FIELD(Enroll, int);
  FIELD(EnrollEnd, int);
  FIELD(MassStart, int);
  FIELD(MassShow, int);
  FIELD(MassEnd, int);
  FIELD(_16End, int);
  FIELD(_8End, int);
  FIELD(_4End, int);
  FIELD(_1End, int);
  FIELD(end, int);
  FIELD(nextEnroll, int);
};

class SD_NewFight2 : public Base_SeedData {
  TYPE(SD_NewFight2, Base_SeedData)
  FIELD(nfTime, Ref<SD_NewFight2Time>);
};

class SD_MasterFight2Group : public Base_SeedData {
  TYPE(SD_MasterFight2Group, Base_SeedData)
  FIELD(name, String);
  FIELD(mday, int);
  FIELD(MinLv, int);
  FIELD(MaxLv, int);
};

class SD_MasterFight2Time : public Base_SeedData {
  TYPE(SD_MasterFight2Time, Base_SeedData)
  FIELD(_1, int);
  FIELD(_4, int);
  FIELD(_8, int);
  FIELD(_16, int);
  FIELD(Enroll, int);
  FIELD(EnrollEnd, int);
  FIELD(MassStart, int);
  FIELD(MassShow, int);
  FIELD(MassEnd, int);
  FIELD(_16End, int);
  FIELD(_8End, int);
  FIELD(_4End, int);
  FIELD(_1End, int);
  FIELD(end, int);
  FIELD(nextEnroll, int);
  FIELD(group, Ref<SD_MasterFight2Group>);
};

class SD_MasterFight2 : public Base_SeedData {
  TYPE(SD_MasterFight2, Base_SeedData)
  FIELD(mfTime, Ref<SD_MasterFight2Time>);
};

class SD_GoldTrade : public Base_SeedData {
  TYPE(SD_GoldTrade, Base_SeedData)
  FIELD(A, int);
  FIELD(B, int);
};

class SD_PaySeed : public Base_SeedData {
  TYPE(SD_PaySeed, Base_SeedData)
  FIELD(mFirst, String);
  FIELD(isClose, bool);
};

class SD_SouvenirItems : public Base_SeedData {
  TYPE(SD_SouvenirItems, Base_SeedData)
  FIELD(id, int);
  FIELD(type, int);
  FIELD(maxNum, int);
};

// Buildings that are sold as souvenirs for a time.
class SD_Souvenir : public Base_SeedData {
  TYPE(SD_Souvenir, Base_SeedData)
  FIELD(Start, int);
  FIELD(End, int);
  FIELD(Items, List<Ref<SD_SouvenirItems>>);

  bool Is纪念品(int bId) const;
  bool IsNeedShow自已家小助手图标() const;
};

// Windows of the timed activities, "start|end|name".
class SD_OpeningTime : public Base_SeedData {
  TYPE(SD_OpeningTime, Base_SeedData)
  FIELD(shoppingReward, String);
  FIELD(fruit, String);
  FIELD(levelRush, String);
  FIELD(gFight, String);
  FIELD(Souvenir, Ref<SD_Souvenir>);
  FIELD(pay, Ref<SD_PaySeed>);
  FIELD(catchCat, String);
  FIELD(actMine, String);
  FIELD(dunExpDoub, String);
  FIELD(dunStuffCandy, String);
  FIELD(mapActPet, String);
  FIELD(actRushLv, String);
  FIELD(actTreasure, String);
};

// A card of the daily draw.
class SD_DayLottery : public Base_SeedData {
  TYPE(SD_DayLottery, Base_SeedData)
  FIELD(influence, String);  // the field of the player record that it changes
  FIELD(num, int);

  static const std::vector<String>& influences();
  int GetInfluenceType() const;  // its place in influences, or -1
};

class SD_ShoppingRewardSeed : public Base_SeedData {
  TYPE(SD_ShoppingRewardSeed, Base_SeedData)
  FIELD(RewardRate, int);
  FIELD(StartTime, int);
  FIELD(EndTime, int);
  FIELD(SettlementEndTime, int);
  FIELD(Desc, String);
  FIELD(isReward, int);

  bool 已领取() const { return isReward != 0 || 临时_; }
  void Set已领取(bool claimed) { 临时_ = claimed; }

 private:
  bool 临时_ = false;  // claimed, but no reply says so yet
};

class SD_ActRushLv : public Base_SeedData {
  TYPE(SD_ActRushLv, Base_SeedData)
  FIELD(desc, String);
};

}  // namespace game
