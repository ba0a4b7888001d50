// A player, as the game server sees one: the one who is logged in (MainData::role) with everything that
// belongs to them, and others, of whom mostly only the first fields are known. One object for each uId.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_DayLottery;
class TD_ActMine;
class TD_ActRushLv;
class TD_Artifact;
class TD_Breed;
class TD_Building;
class TD_BuildingStore;
class TD_Catch;
class TD_CatchCat;
class TD_Contract;
class TD_Couple;
class TD_CouplePet;
class TD_CsChat;
class TD_CsFight;
class TD_DailyShopping;
class TD_DailyTarget;
class TD_DragonShop;
class TD_DragonVenation;
class TD_Dungeon;
class TD_Escort;
class TD_Flower;
class TD_Furnace;
class TD_Gacha;
class TD_Gate;
class TD_Gem;
class TD_GemFind;
class TD_GemMachine;
class TD_Guild;
class TD_Ladder;
class TD_LadderReport;
class TD_MagicSpace;
class TD_MasterFight;
class TD_Meditation;
class TD_MentorShip;
class TD_Mine;
class TD_Mission;
class TD_MoonCard;
class TD_NameCard;
class TD_NewFight;
class TD_NoviceLvReward;
class TD_Pay_MFirst;
class TD_Pet;
class TD_PetExchange;
class TD_PetFragment;
class TD_RewardEntire;
class TD_RewardPrivate;
class TD_RoleSkill;
class TD_RoleSkillGM;
class TD_Tech;
class TD_Trade;
class TD_Treasure;
class TD_WeekReward;
class TD_Worship;
enum class SD_SexEnum : int;

class GD_Role : public Base_GameData {
  TYPE(GD_Role, Base_GameData)
  RECORD_KEY(uId)

  // Kept by the client: no reply names these.
  FIELD(SearchUserTimes, int);
  FIELD_SET(显示公告, true, bool);
  FIELD_SET(TempUsers, (Map<int, Ref<GD_Role>>::NewEmpty()), Map<int, Ref<GD_Role>>);  // met, but no friends

  FIELD(ip, String);        // as the server saw it
  FIELD(curGuideMID, int);  // guide task in progress, 0 for none
  FIELD(uId, int);
  FIELD(serverId, int);
  FIELD(uName, String);
  FIELD(lastLogin, int);
  FIELD(uAvatar, String);  // number of a built-in picture; anything else is the default head
  FIELD(sex, SD_SexEnum);
  FIELD(nation, String);
  FIELD(lng, int);  // degrees times 100000
  FIELD(lat, int);
  FIELD(friends, String);
  FIELD(level, int);
  FIELD(addFriendNum, int);  // invitations that wait
  FIELD(removeFriends, String);
  FIELD(mentorMorality, int);
  FIELD(wLv, int);        // level of the worship statue
  FIELD(haveSCode, int);  // not 0: has a security code
  FIELD(isNew, bool);
  FIELD(money, int64_t);
  FIELD(FBMoney, int);     // diamonds
  FIELD(goodsNum, int);    // food
  FIELD(levelExp, int);    // within the level
  FIELD(uplevelExp, int);  // needed for the next level
  FIELD(knapsackNum, int);
  FIELD(knapsackNumMax, int);
  FIELD(land, int);  // id of the island
  FIELD(radarLevel, int);
  FIELD(monBallNum, int);
  FIELD(vipLevel, int);
  FIELD(fightForce, int);
  FIELD(YueLi, int);  // crystals
  FIELD(vipExp, int);
  FIELD(registerDate, int);
  FIELD(stuffNumMax, int);  // bag size, in kinds
  FIELD(soul, int);
  FIELD(tradePetDateline, int);  // end of the pet trade's cooldown
  FIELD(Yellow, int);
  FIELD(newPM, int);
  FIELD(newIW, int);
  FIELD(reward, int);           // new reward notices
  FIELD(exStone, int);          // expansion stones
  FIELD(uniFrag, int);          // universal pet fragments
  FIELD(Orange, int);           // pays in the dragon shop
  FIELD(moduleStatus, String);  // flags, separated by ","
  FIELD(usedGoldTTimes, int);   // bought today, like the next three
  FIELD(usedGoodsTTimes, int);
  FIELD(usedManaTTimes, int);
  FIELD(usedDayLTimes, int);
  FIELD(mana, int);  // stamina
  FIELD(manaMax, int);
  FIELD(manaLastGetDate, int);                     // when stamina last grew
  FIELD(manaLastReceiveDate, int);                 // when the daily gift was last taken
  FIELD(usedCGTimes, int);                         // taught today
  FIELD(mybuildings, Map<int, Ref<TD_Building>>);  // by mybId
  FIELD(mybuildingRemoveNum, int);                 // paid clearances used
  FIELD(mypets, Map<int, Ref<TD_Pet>>);            // by mypId
  FIELD(myCatch, Ref<TD_Catch>);
  FIELD(myMission, Ref<TD_Mission>);
  FIELD(myTrade, Ref<TD_Trade>);
  FIELD(myPetFragment, Map<int, Ref<TD_PetFragment>>);
  FIELD(myPetsOnce, String);        // species ever owned, separated by ","
  FIELD(MyVipReward, String);       // "0" or "1" for each VIP level, separated by ","
  FIELD(myformation, String);       // pets of the defence formation, an empty element for an empty slot
  FIELD(mysave, Map<int, String>);  // by MySaveType
  FIELD(myDungeon, Ref<TD_Dungeon>);
  FIELD(myGiftStuff, Map<int, int>);  // the bag: count by kind
  FIELD(myGemFind, Ref<TD_GemFind>);
  FIELD(myGems, Map<int, Ref<TD_Gem>>);
  FIELD(myTech, Map<int, Ref<TD_Tech>>);
  FIELD(myArtifacts, Map<int, Ref<TD_Artifact>>);
  FIELD(myContract, Map<int, Ref<TD_Contract>>);  // by mypId
  FIELD(mywreward, Ref<TD_WeekReward>);
  FIELD(myflower, Ref<TD_Flower>);
  FIELD(mycsfight, Ref<TD_CsFight>);
  FIELD(myDailyTarget, Ref<TD_DailyTarget>);
  FIELD(myTreasure, Ref<TD_Treasure>);
  FIELD(myWorship, Ref<TD_Worship>);
  FIELD(myFurnace, Ref<TD_Furnace>);
  FIELD(myMagicSpace, Ref<TD_MagicSpace>);
  FIELD(myMine, Ref<TD_Mine>);
  FIELD(myMeditation, Ref<TD_Meditation>);
  FIELD(myRoleSkillGM, Ref<TD_RoleSkillGM>);
  FIELD(myRoleSkill, Map<int, Ref<TD_RoleSkill>>);
  FIELD(mygacha, Ref<TD_Gacha>);
  FIELD(myGuild, Ref<TD_Guild>);  // none or gId 0 for no guild
  FIELD(lottery, List<Ref<SD_DayLottery>>);
  FIELD(myDragonShop, Ref<TD_DragonShop>);
  FIELD(myGate, Ref<TD_Gate>);
  FIELD(myVenation, Map<int, Ref<TD_DragonVenation>>);  // by mypId
  FIELD(myCouple, Ref<TD_Couple>);                      // uId 0 for none
  FIELD(myCouplePets, Map<int, Ref<TD_CouplePet>>);
  FIELD(myLadder, Ref<TD_Ladder>);
  FIELD(myLadderAttack, Map<int, Ref<TD_LadderReport>>);
  FIELD(myFriends, Map<int, Ref<GD_Role>>);
  FIELD(dailyShopping, List<Ref<TD_DailyShopping>>);
  FIELD(myEscort, Ref<TD_Escort>);
  FIELD(myBreed, Ref<TD_Breed>);
  FIELD(myGemMachine, Ref<TD_GemMachine>);
  FIELD(myReward, List<Ref<TD_RewardPrivate>>);
  FIELD(reward_entire, List<Ref<TD_RewardEntire>>);
  FIELD(myMentorShip, Map<int, Ref<TD_MentorShip>>);
  FIELD(mentorUsers, Map<int, Ref<GD_Role>>);  // partners of the mentorships
  FIELD(NewFight, Ref<TD_NewFight>);
  FIELD(MasterFight, Ref<TD_MasterFight>);
  FIELD(myNameCard, Ref<TD_NameCard>);
  FIELD(mycschat, Ref<TD_CsChat>);
  FIELD(mymcard, Ref<TD_MoonCard>);
  FIELD(mybuildingsStore, List<Ref<TD_BuildingStore>>);  // put away
  FIELD(myPayMFirst, Ref<TD_Pay_MFirst>);
  FIELD(myNoviceLvReward, Ref<TD_NoviceLvReward>);
  FIELD(myCatchCat, Ref<TD_CatchCat>);
  FIELD(myPetExchange, Ref<TD_PetExchange>);
  FIELD(myActMine, Ref<TD_ActMine>);
  FIELD(myLuck, Map<String, int>);  // in breeding
  FIELD(myActRushLv, Ref<TD_ActRushLv>);
};

}  // namespace game
