// What the servers configure: every reply may change a part of it.
#pragma once

#include <vector>

#include "core/reflect/base_data.h"
#include "data/seeds/activity_time.h"
#include "data/seeds/stuff_type.h"

namespace game {

class SD_BuildingLimit;
class SD_LoginReward;
class SD_ManaSetting;
class SD_PetCatchExp;
class SD_TimeFBPrice;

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

// The configuration as a whole. A field is also the key, at the top of a reply, that fills it.
class SD_AllSeeds2 : public Base_SeedData {
  TYPE(SD_AllSeeds2, Base_SeedData)
  FIELD(urlIM, String);  // of the chat server
  FIELD(world, List<Ref<SD_GW>>);
  FIELD(download, String);
  FIELD(clientVerMin, int);
  FIELD(serverVerRec, int);
  FIELD(servers, Map<int, Ref<SD_Server>>);  // by serverId
  FIELD(resServer, String);
  FIELD(resVersion, String);
  FIELD(ReviewVer, Ref<SD_ReviewVer>);
  FIELD(SCode, Ref<SD_SCode>);
  FIELD(Forum, Ref<SD_Forum>);
  FIELD(commentURL, String);
  FIELD(InviCode, Ref<SD_InviCode>);
  FIELD(addFriend, Ref<SD_AddFriend>);
  FIELD(FriendsSeed, Ref<SD_Friends>);
  FIELD(timeZone, int);         // of the servers, in hours
  FIELD(timeZoneMinutes, int);  // beyond these; only a server in such a zone sends them
  FIELD(NewFight, Ref<SD_NewFight2>);
  FIELD(MasterFight, Ref<SD_MasterFight2>);
  FIELD(SeedVersion, int);  // of the design tables
  FIELD(ornamental_influence, int);
  FIELD(petLevelMax, int);
  FIELD(petCatchTimeMax, int);
  FIELD(petCatchTime, int);
  FIELD(petCatchExp, Ref<SD_PetCatchExp>);
  FIELD(buildingLevelMax, int);
  FIELD(TimeFBPrice, List<Ref<SD_TimeFBPrice>>);
  FIELD(DayLottery, List<Ref<SD_DayLottery>>);
  FIELD(BuildingLimitHabitat, Map<int, int>);  // habitats allowed from a player's level on
  FIELD(BuildingLimitFarm, Ref<SD_BuildingLimit>);
  FIELD(userLevelMax, int);
  FIELD(goldTrade, Ref<SD_GoldTrade>);  // a purchase gives A + level × level × B
  FIELD(goodsTrade, Ref<SD_GoldTrade>);
  FIELD(manaSetting, Ref<SD_ManaSetting>);
  FIELD(openingTime, Ref<SD_OpeningTime>);
  FIELD(ShoppingRewardSeed, Ref<SD_ShoppingRewardSeed>);
  FIELD(loginReward, List<Ref<SD_LoginReward>>);  // by day after registration
  FIELD(FBLotteryTimes, int);                     // draws for diamonds a day, 0 for no limit
  FIELD(actRushLv, Ref<SD_ActRushLv>);

  static constexpr int 冷却券Id = Stuff_冷却券;
  static constexpr int 改名卡Id = Stuff_改名卡;

  int 巢穴修建上限() const;  // habitats that the player may build
  bool 有抽奖次数限制() const { return FBLotteryTimes > 0; }
  int 限制抽奖次数() const { return FBLotteryTimes; }
  // After this many draws today. The first ten are always allowed.
  bool MayDrawAgain(int times) const { return times < 10 || !有抽奖次数限制(); }

  ActivityTimeInfo activityTimeInfo_幸运一条龙() { return Window(&SD_OpeningTime::fruit); }
  ActivityTimeInfo activityTimeInfo_返利() { return Window(&SD_OpeningTime::shoppingReward); }
  ActivityTimeInfo activityTimeInfo_冲级() { return Window(&SD_OpeningTime::levelRush); }
  ActivityTimeInfo activityTimeInfo_工会战() { return Window(&SD_OpeningTime::gFight); }
  ActivityTimeInfo activityTimeInfo_每月首次购买();
  ActivityTimeInfo activityTimeInfo_抓猫() { return Window(&SD_OpeningTime::catchCat); }
  ActivityTimeInfo activityTimeInfo_挖矿() { return Window(&SD_OpeningTime::actMine); }
  ActivityTimeInfo activityTimeInfo_糖果活动() { return Window(&SD_OpeningTime::dunStuffCandy); }
  ActivityTimeInfo activityTimeInfo_副本经验活动() { return Window(&SD_OpeningTime::dunExpDoub); }
  ActivityTimeInfo activityTimeInfo_地图活动怪() { return Window(&SD_OpeningTime::mapActPet); }
  ActivityTimeInfo activityTimeInfo_冲级排行榜() { return Window(&SD_OpeningTime::actRushLv); }
  ActivityTimeInfo activityTimeInfo_藏宝阁() { return Window(&SD_OpeningTime::actTreasure); }
  bool pay_充值功能尚未开启() const;

 private:
  ActivityTimeInfo Window(String SD_OpeningTime::* text);
};

}  // namespace game
