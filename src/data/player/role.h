// A player, as the game server sees one: the one who is logged in (MainData::role) with everything that
// belongs to them, and others, of whom mostly only the first fields are known. One object for each uId.
#pragma once

#include <array>
#include <functional>
#include <optional>
#include <set>
#include <vector>

#include "core/reflect/base_data.h"
#include "data/seeds/stuff_type.h"
#include "engine/object/handler.h"

namespace engine {
class Node;
}

namespace game {

class BonArray;
class BonDocument;
class DataManager_BeastlordSkill;
class DataManager_Mentorship;
class DataManager_Mine;
class DataManager_Trade;
class DataManager_UserCard;
class DataManager_Worship;
class Enable;
class LoginRewardItem;
class PopButtonGroupItem;
class RewardInfo;
class MarryManger;
class MessageManager;
class SD_DayLottery;
class SD_Product;
class SD_VipPrivilege;
class TaskManager;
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
class TD_DungeonScore;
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

// The treasure maps that tasks have brought.
class TMEnableManager {
 public:
  void Enable(int tmID) { tmIDs.insert(tmID); }
  bool Enabled(int tmID) const { return tmIDs.contains(tmID); }

 private:
  std::set<int> tmIDs;
};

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
  FIELD(reputation, int);        // pays one of the hunters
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

  const Ref<::game::MessageManager>& MessageManager();  // what has been said to the player
  // Listeners hear when the head picture or the name changed.
  Event<>& onHeadChanged() { return onHeadChanged_; }
  void FireOnHeadChange() { onHeadChanged_(); }
  void Destroy();  // at log-out

  // Parts that are made when first asked for.
  const Ref<::game::TaskManager>& TaskManager();
  const Ref<::game::MarryManger>& marryManger();
  void TakeMarriageNews(const BonArray& news);  // defined in marriage/, like the one before
  TMEnableManager& tmEnableManager() { return tmEnableManager_; }
  const Map<int, int>& MyGiftStuffs_EX() { return myGiftStuff.Ensure(); }
  const Map<int, String>& MySave_EX() { return mysave.Ensure(); }
  void SetMySave_EX(Map<int, String> save) { mysave = std::move(save); }
  const Map<int, Ref<TD_Artifact>>& MyArtifacts_EX() { return myArtifacts.Ensure(); }
  const Map<int, Ref<TD_Tech>>& MyTechs_EX() { return myTech.Ensure(); }
  const Map<int, Ref<TD_Gem>>& MyGems_EX() { return myGems.Ensure(); }
  const Map<int, Ref<TD_DragonVenation>>& MyDragonVenations_EX() { return myVenation.Ensure(); }
  const Map<int, Ref<TD_Building>>& MyBuildings_EX() { return mybuildings.Ensure(); }
  const Map<int, Ref<GD_Role>>& MyFriends_Ex() { return myFriends.Ensure(); }
  const Map<int, Ref<TD_PetFragment>>& MyPetFragments_EX() { return myPetFragment.Ensure(); }
  const Ref<TD_MoonCard>& mymcard_EX();
  const Ref<TD_Dungeon>& MyDungeon_EX();
  // By difficulty: PT, H, M are 0, 1, 2.
  const Map<int, Ref<TD_DungeonScore>>& MyDungeonScores_PT_EX() { return GetMyDungeonScores_Ex(0); }
  const Map<int, Ref<TD_DungeonScore>>& MyDungeonScores_H_EX() { return GetMyDungeonScores_Ex(1); }
  const Map<int, Ref<TD_DungeonScore>>& MyDungeonScores_M_EX() { return GetMyDungeonScores_Ex(2); }
  const List<int>& MyDungeonStar3Rewards_PT_EX();
  const List<int>& MyDungeonStar3Rewards_H_EX();
  const List<int>& MyDungeonStar3Rewards_M_EX();
  const Ref<::game::Enable>& Enable();
  // Dungeons that are open, and those before the last change.
  std::set<int>& openFuBens() { return openFuBens_; }
  std::set<int>& preOpenFuBens() { return preOpenFuBens_; }
  const Map<int, List<int>>& BreedChildrenInfos();  // offspring found, by parent; read once from myBreed

  bool HavaGuild() const;
  bool HasCouple() const;
  bool IsCouple(int uid) const;
  bool IsFriend(int uid) const;  // of the player
  bool Is好友已满() const;
  int timesSendFlower() const;  // today
  void SetTimesSendFlower(int times);
  bool NeedShow奖励() const { return needShow奖励_; }
  void SetNeedShow奖励(bool show) { needShow奖励_ = show; }
  bool needShow_宠物进化 = false;  // a pet has won the star for it; the main screen says so
  Ref<SD_VipPrivilege> GetVipPrivilege() const;
  Ref<SD_Product> GetProductSeed(const String& definitionId) const;  // none when it is not on sale
  int GetMyPetCount() const;                                         // of the player, like the next
  bool HasBuildingInStore() const;
  bool Is天界试炼Clean() const;

  // The bag. It is full with more kinds than stuffNumMax; so one kind more than that fits in.
  int GetStuffCount(int id) const;
  int myGiftStuffCount() const;  // kinds held
  bool isStuffFull() const;
  int GetStuffFreeNum() const;
  bool AddStuff(int id, int count);   // or takes away; false, and nothing changed, when that cannot be
  void GainStuff(int id, int count);  // what the server has already given stays, though the bag overflows
  void SetStuff(int id, int count);
  // Would it overflow if it held these kinds too, and those that the dungeon event drops now?
  bool IsStuffFullExceptIds(const std::vector<int>& ids, bool isCheckActivity) const;
  int 精炼石() const { return GetStuffCount(Stuff_精炼石); }
  int Get冷却券数量() const;
  int Get改名卡数量() const;

  // Formations, "57,,58": pets by slot.
  enum class MySaveType { 防守阵型 = 0, 阵型1, 阵型2, 阵型3, 当前阵型, 小游戏抓猫 = 10, 小游戏挖矿 };
  enum class SceneType {
    副本场景 = 100,
    劫镖场景,
    历练塔场景,
    天梯场景,
    藏宝阁场景,
    切磋场景,
    天界历练场景,
    要塞场景
  };
  String 客户端保存数据获取(MySaveType type) const;
  MySaveType GetFormationTypeBySceneType(SceneType type) const;  // the current one, the same for all scenes
  String GetFormation(SceneType type) const;
  int 可上阵个数() const;  // pets that may stand in a formation
  static const std::array<int, 9>& buzhenLevels();
  List<int> GetFormationPids() const;  // species in any formation, the defenders first

  // Level, rewards, times.
  static void AddChangeExp(const BonDocument& reply);  // what a reply adds to the player's experience
  static int GetLocalDay(int date);                    // in the servers' time zone
  Ref<LoginRewardItem> GetCurLoginRewardItem() const;  // today's, or none
  bool Vip权益时间提醒(int curTime) const { return int64_t(curTime) - registerDate < 259201; }
  std::vector<String> MyVipReward_EX();  // "1" for each VIP level whose reward is taken; repairs MyVipReward
  void SetMyVipRewardGot(int lv);        // levels count from 1
  bool VipRewardGot(int lv);
  List<Ref<RewardInfo>> MyReward_EX() const;  // newest first
  static bool 月卡时间内();
  static int Get巢穴提醒时间();  // when the first habitat is full; 2147483647 without one
  static int Get农田提醒时间();  // and the first field is ripe
  int 奇书每日目标次数() const;
  void UpdateDailyTaget(const String& key, int count);  // the player did `key` `count` times: "feedPet"

  // Pets and what they wear.
  int getMyPetCountByPID(int pid) const;  // spare copies of the first pet of that species, -1 without one
  static Ref<TD_Pet> getMyPetByMypId(int mypId);
  List<Ref<TD_Pet>> 我的怪兽() const;
  List<Ref<TD_Pet>> 我的怪兽Sorted(bool 上阵优先) const;
  List<Ref<TD_Pet>> 临时怪兽() const;
  List<Ref<TD_Pet>> 临时怪兽Sorted() const;  // oldest first
  bool 我有龙() const;
  static bool IsNewPet(int pid);
  bool IsOwned(int pid) const;  // now or ever
  List<Ref<TD_Artifact>> 空闲神器() const;
  List<Ref<TD_Gem>> 空闲宝石() const;
  Ref<TD_DragonVenation> Get我的龙脉(int mypId);  // made when there is none
  void 激活后代信息(int parentType, int childType);
  bool 是否已经激活后代(int parentType, int childType);

  // Dungeons.
  const Map<int, Ref<TD_DungeonScore>>& GetMyDungeonScores_Ex(int dunDiff);
  void SetMyDungeonScores(int dunId, int dunDiff, int sorce);  // never lowers one
  int GetMonsterCount(int dungeonID, int monsterId, int dunDiff) const;
  int GetDropFuben(int giftStuffId) const;  // the open hard dungeon that drops most of it, or -1

  // Made by themselves when they are first asked for, as their `instance`.
  Ref<DataManager_Mentorship> dm_Mentorship;
  Ref<DataManager_UserCard> dm_UserCard;
  Ref<DataManager_Worship> dm_Worship;
  Ref<DataManager_Trade> dm_Trade;
  Ref<DataManager_Mine> dm_Mine;
  Ref<DataManager_BeastlordSkill> dm_BeastlordSkill;

  // What can be done about another player, and menus of it beside a node. `closed` runs when something is
  // done, or when the player gives up.
  using Closed = std::function<void()>;
  using User = const Ref<GD_Role>&;
  static void Pop玩家菜单(User user, Node* beside, Closed closed = {});
  static void Pop玩家菜单_世界(User user, Node* beside, Closed closed = {});
  static void Pop玩家菜单_UserListBox(User user, Node* beside, Closed refresh, Closed closed);
  static void Pop玩家菜单_好友申请(User user, Node* beside, Closed closed = {});
  static void Pop玩家菜单_ChatBox(User user, Node* beside, Closed closed = {});
  static void 加为好友(User user, Closed closed = {}, std::function<void(int code, int uId)> refresh = {});
  static void 删除好友(User user, Closed closed = {});
  static void 拜访(User user, Closed closed = {});
  static void 切磋(User user, Closed closed = {});
  static void 私信(User user, Closed closed = {});
  static void 个人空间(User user, Closed closed = {});
  static void 禁言(User user, Closed closed = {});
  static Ref<PopButtonGroupItem> 禁言功能(User user, Closed closed = {});

  // Whether the player's address lies in the country for which the real map has sources of its own; yes when
  // the list of addresses or the player's cannot be read.
  bool InChina() const;
  using AddressRanges = std::vector<std::pair<uint32_t, uint32_t>>;              // the second one is outside
  static std::optional<AddressRanges> ReadAddressRanges(std::string_view text);  // "1.0.0.0 1.0.1.0" a line
  static std::optional<uint32_t> IPStringToUint(std::string_view ip);

 private:
  Event<> onHeadChanged_;
  Ref<::game::MessageManager> messageManager_;
  Ref<::game::MarryManger> marryManger_;
  bool needShow奖励_ = false;
  Ref<::game::Enable> enable_;
  Ref<::game::TaskManager> taskManager_;
  TMEnableManager tmEnableManager_;
  Map<int, List<int>> breedChildrenInfos_;
  int timesSendFlower_ = 0;  // beyond what the server counts
  std::set<int> openFuBens_, preOpenFuBens_;
};

}  // namespace game
