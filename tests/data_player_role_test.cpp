/*
 * Runs the rules of the player's record and of buildings against small worlds that are written as
 * JSON texts. A test states the player, the design tables and the configuration it needs, calls a
 * rule and compares the answer. The rules read shared state in MainData and a clock that SetTime
 * moves, so the order of lines within a test matters: later expectations build on what earlier
 * calls changed. The Buildings fixture loads one set of tables for its three tests, while the
 * tests of Role bring their own where they need them.
 */
#include "data/player/activity.h"
#include "data/player/building.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/growth.h"
#include "data/player/name_card.h"
#include "data/player/reward_info.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/buildings.h"
#include "data/seeds/rewards.h"
#include "tests/data_player_kit.h"

namespace game {
namespace {

struct Role : PlayerWorld {};

// The limit counts kinds, not pieces. With 3 kinds of 3 no place is free, yet the bag is not full
// until a fourth kind is in. After that kind 5 is refused, while kind 1 may still grow from 5 to
// 8.
TEST_F(Role, BagCountsKinds) {
  GD_Role& player = Player(R"({"stuffNumMax": 3, "myGiftStuff": {"1": 5, "2": 1, "3": 2}})");
  EXPECT_FALSE(player.isStuffFull());
  EXPECT_EQ(player.GetStuffFreeNum(), 0);
  EXPECT_TRUE(player.AddStuff(4, 1)) << "one kind above the limit still fits";
  EXPECT_FALSE(player.AddStuff(5, 1));
  EXPECT_TRUE(player.AddStuff(1, 3));
  // Taking 9 of 8 is refused and changes nothing. Taking exactly 8 removes the entry, so a kind
  // that is used up no longer fills a place.
  EXPECT_FALSE(player.AddStuff(1, -9));
  EXPECT_EQ(player.GetStuffCount(1), 8);
  EXPECT_TRUE(player.AddStuff(1, -8));
  EXPECT_FALSE(player.myGiftStuff.Has(1));
}

// Asks whether new ids would burst the bag. Kind 2 is already there, so it is the unknown 7 that
// needs a place beyond the limit of 1.
TEST_F(Role, BagWouldOverflow) {
  GD_Role& player = Player(R"({"stuffNumMax": 1, "myGiftStuff": {"2": 1, "9": 0},
                               "myDungeon": {"Activity": {"startTime": 1, "endTime": 2, "Drops": "10,5,1,1"}}})");
  EXPECT_TRUE(player.IsStuffFullExceptIds({2, 7}, false));
  EXPECT_FALSE(player.IsStuffFullExceptIds({2}, true)) << "the event is over";
  // The end time belongs to the event: at second 2 its drops count, and the bag would overflow
  // even with no ids given.
  SetTime(2);
  EXPECT_TRUE(player.IsStuffFullExceptIds({}, true));
}

TEST_F(Role, Formations) {
  GD_Role& player = *MainData::role;
  // The pairs sit on both sides of the steps at 7, 55 and 110, where an error of one level would
  // show.
  for (auto [level, pets] : std::initializer_list<std::pair<int, int>>{
           {1, 1}, {6, 1}, {7, 2}, {14, 3}, {30, 4}, {54, 4}, {55, 5}, {109, 5}, {110, 6}}) {
    player.level = level;
    EXPECT_EQ(player.可上阵个数(), pets) << level;
  }
  constexpr auto kScene = GD_Role::SceneType::副本场景;
  EXPECT_EQ(player.GetFormation(kScene), "");
  // Entry 4 of mysave decides which text is the formation. With "0" the answer is "6"; with a text
  // that is no number it falls back to entry 1, gaps included.
  Player(R"({"mysave": {"1": "5,,7", "2": "5,x,404", "4": "0", "10": "6"}, "myformation": "6",
             "mypets": {"5": {"pId": 11}, "6": {"pId": 12}, "7": {"pId": 11}}})");
  EXPECT_EQ(player.GetFormation(kScene), "6");
  // Species are listed once, though pets 5 and 7 are both of species 11. The gap, the "x" and the
  // unknown pet 404 add nothing.
  List<int> species = player.GetFormationPids();
  EXPECT_EQ(species.Data(), (std::vector<int>{12, 11}));
  player.mysave[4] = "damaged";
  EXPECT_EQ(player.GetFormation(kScene), "5,,7");
}

TEST_F(Role, ExperienceOfAReply) {
  Tables(R"({"UserUpLevel": {"B": 2, "D": 0, "C1": [{"levelStart": 1, "levelEnd": 12, "value": 1}]}})");
  Config(R"({"userLevelMax": 100})");
  auto add = [](const char* reply) { GD_Role::AddChangeExp(BonDocument::FromJsonString(reply)); };
  GD_Role& player = Player(R"({"level": 10, "levelExp": 90, "uplevelExp": 100})");
  // A reply that carries levelExp itself adds no changeExp, and a user that is no document is
  // passed over. Both leave 90 as it was.
  add(R"({"user": {"changeExp": 250, "levelExp": 3}})");
  add(R"({"user": 5})");
  EXPECT_EQ(player.levelExp, 90);
  // 90 + 250 = 340. Level 10 costs 100 and level 11 costs 121, which leaves 119, less than the 144
  // that level 12 asks for.
  add(R"({"user": {"changeExp": 250}})");
  EXPECT_EQ(player.level, 12) << "340 - 100 - 121";
  EXPECT_EQ(player.levelExp, 119);
  add(R"({"user": {"changeExp": 2000000}})");  // the table ends at 12
  EXPECT_EQ(player.level, 13);
}

TEST_F(Role, DaysAndLoginReward) {
  // With zone 8 the local day turns at 86400 - 8 * 3600 = 57600.
  Config(R"({"timeZone": 8, "loginReward": [{"status": 2}, {"status": 0}]})");
  EXPECT_EQ(GD_Role::GetLocalDay(0), 0);
  EXPECT_EQ(GD_Role::GetLocalDay(57600), 1);
  GD_Role& player = *MainData::role;
  // The reward follows the calendar day since registration, not 24 hours: a player who registered
  // a minute before midnight is at index 1 as soon as midnight passes. On the third day the list
  // of two is used up and there is none.
  player.registerDate = 57600 - 60;
  SetTime(57600 - 30);
  EXPECT_TRUE(player.GetCurLoginRewardItem()->已领);
  SetTime(57600);
  EXPECT_EQ(player.GetCurLoginRewardItem()->index, 1);
  SetTime(57600 + 86400);
  EXPECT_FALSE(player.GetCurLoginRewardItem());
  // India's midnight.
  Config(R"({"timeZone": 5, "timeZoneMinutes": 30})");
  // 5 hours 30 minutes are 19800 seconds, and 86400 - 19800 = 66600.
  EXPECT_EQ(GD_Role::GetLocalDay(66600 - 1), 0);
  EXPECT_EQ(GD_Role::GetLocalDay(66600), 1);
  // A server whose zone has whole hours sends 0 minutes, wherever the player is.
  Config(R"({"timeZone": 8, "timeZoneMinutes": 0})");
  EXPECT_EQ(GD_Role::GetLocalDay(57600), 1);
}

TEST_F(Role, VipRewards) {
  Tables(R"({"VipPrivilege": [{"vipLevel": 0}, {"vipLevel": 1}, {"vipLevel": 2}]})");
  GD_Role& player = Player(R"({"MyVipReward": "1,,1"})");
  // Reading also repairs the stored text: the gap is dropped and the list filled with 0 up to the
  // table's three levels. So "1,,1" becomes "1,1,0" and the third place is open.
  EXPECT_FALSE(player.VipRewardGot(3));
  EXPECT_EQ(player.MyVipReward, "1,1,0");
  // Places count from 1. The fourth lies beyond the table and leaves the text alone.
  player.SetMyVipRewardGot(3);
  player.SetMyVipRewardGot(4);
  EXPECT_EQ(player.MyVipReward, "1,1,1");
}

// Two of the four mails arrive. Mail 3 is for players registered by 400, and this one came at 500;
// mail 4 ended at 200. The rest are sorted by date, so the system's mail of 100 comes before the
// player's own of 50.
TEST_F(Role, MailboxIsNewestFirst) {
  GD_Role& player = Player(
      R"({"registerDate": 500, "myReward": [{"id": 1, "dateline": 50, "reward": "stuff:905,3| DIAMOND :7|x:1|gem:3001,9|"}],
    "reward_entire": [{"rId": 2, "startDateline": 100, "endDateline": 2000000000, "rewardEspecial": "gold:10", "rewardDesc": "hi"},
                      {"rId": 3, "startDateline": 100, "endDateline": 2000000000, "regDateline": 400, "rewardNormal": "gold:1"},
                      {"rId": 4, "startDateline": 100, "endDateline": 200}]})");
  List<Ref<RewardInfo>> rewards = player.MyReward_EX();
  ASSERT_EQ(rewards.Count(), 2);
  EXPECT_TRUE(rewards[0]->is系统奖励);
  EXPECT_EQ(rewards[0]->desc.view(), Concat("hi\r\n", rewards[0]->rewardItems[0]->name, "10"));
  // Names are read without regard to spaces and case, and the last empty part is dropped. The
  // unknown "x" keeps its place with number 0, and a gem keeps its id but no number.
  const auto& items = rewards[1]->rewardItems;
  ASSERT_EQ(items.Count(), 4);
  using Type = RewardInfo::RewardItem::RewardItemType;
  EXPECT_TRUE(items[0]->rewardItemType == Type::stuff && items[0]->id == 905 && items[0]->number == 3);
  EXPECT_TRUE(items[1]->rewardItemType == Type::diamond && items[1]->number == 7);
  EXPECT_EQ(items[2]->number, 0);
  EXPECT_TRUE(items[3]->id == 3001 && items[3]->number == 0);
}

TEST_F(Role, PartsAreMadeWhenAsked) {
  GD_Role& player = Player(R"({"uId": 42, "myflower": {"times": 3}})");
  // The first call makes the card with the player's uId; later calls must return that same object,
  // or changes made to it would be lost.
  EXPECT_EQ(player.mymcard_EX()->uId, 42);
  EXPECT_EQ(player.mymcard_EX(), player.mymcard_EX());
  // The total has two parts, and setting it stores the difference to myflower: 5 - 3 = 2. When
  // times rises to 4 the total is therefore 6.
  player.SetTimesSendFlower(5);
  EXPECT_EQ(player.timesSendFlower(), 5);
  player.myflower->times = 4;
  EXPECT_EQ(player.timesSendFlower(), 6);
  EXPECT_EQ(player.Get我的龙脉(7)->vBeiDongId, 1001);
  player.SetMyDungeonScores(5, 2, 2);
  // The lower score of the second call does not replace the 2.
  player.SetMyDungeonScores(5, 2, 1);
  EXPECT_EQ(player.myDungeon->Dun2[5]->score, 2);
  player.激活后代信息(1, 2);
  player.激活后代信息(1, 2);
  EXPECT_EQ(player.BreedChildrenInfos().Get(1).Count(), 1);
  EXPECT_TRUE(player.是否已经激活后代(1, 2));
}

// Ownership joins the species ever held with those of the present pets, even at petNum 0. The 1 is
// a key of mypets and no species.
TEST_F(Role, OwnedSpecies) {
  GD_Role& player = Player(R"({"myPetsOnce": "12,3", "mypets": {"1": {"pId": 7, "petNum": 0}}})");
  EXPECT_TRUE(player.IsOwned(3) && player.IsOwned(7));
  EXPECT_FALSE(player.IsOwned(1));
}

TEST_F(Role, AddressRanges) {
  EXPECT_EQ(GD_Role::IPStringToUint(" 1.2.3.4 "), 0x01020304u);
  // A part above 255 is not refused; its low 8 bits count, so 256 reads as 0. A part that is no
  // number makes the whole address fail.
  EXPECT_EQ(GD_Role::IPStringToUint("1.2.3.256"), GD_Role::IPStringToUint("1.2.3.0"));
  EXPECT_FALSE(GD_Role::IPStringToUint("1.2.x.4"));
  auto ranges = GD_Role::ReadAddressRanges("1.0.0.0\t 1.0.1.0\n2.0.0.0 2.0.0.1");
  ASSERT_TRUE(ranges);
  EXPECT_EQ((*ranges)[0], std::pair(0x01000000u, 0x01000100u));
  EXPECT_FALSE(GD_Role::ReadAddressRanges("1.0.0.0 1.0.1.0\n")) << "an empty line is an error";
  EXPECT_TRUE(MainData::role->InChina()) << "without an address";
}

TEST_F(Role, Features) {
  const Ref<Enable>& registry = MainData::role->Enable();
  EXPECT_EQ(registry->enableInfos.Count(), 44);
  // Lookup goes by the ID_ constants. The entry found by name and the one from the accessor share
  // their state, as the next two lines show.
  EXPECT_FALSE(registry->GetEnableInfoByName("Train"));
  registry->培养()->SetEnabled(true);
  EXPECT_TRUE(registry->GetEnableInfoByName(Enable::ID_培养)->Enabled());
}

TEST_F(Role, TreasureRewards) {
  // The two readers differ in the separator: Construct wants "|" and Construct2 a comma. A number
  // in place of a name means an item with that id.
  TreasureMapRewardMember reward;
  EXPECT_TRUE(reward.Construct("Gold|500") && reward.isGold() && !reward.isProp() && reward.num == 500);
  EXPECT_TRUE(reward.Construct("1203|2") && reward.isProp() && reward.getItemID() == 1203);
  EXPECT_FALSE(reward.Construct("exp,80"));
  EXPECT_TRUE(reward.Construct2("exp,80") && reward.isEXP());
}

struct Buildings : PlayerWorld {
  Buildings() {
    // An upLevelN text holds what the step to level N needs and gives: player level, money,
    // FBMoney, size, time, and later the money limit and the pets. For farms the seventh part is a
    // percentage of the crop's yield.
    Tables(R"({
      "habitats": [{"bId": 20, "bType": 2, "cellNum": "3*3", "outputMoneyFull": 100, "petMaxNum": 2,
                    "upLevel2": "5,100,2,4*4,60,1,1000,4", "upLevel3": "9,100,2,5*6,60,1,3000,5"}],
      "farms": [{"bId": 40, "bType": 4, "upLevel2": "1,1,1,3*3,60,1,120", "upLevel4": "1,1,1,3*3,60,1,150"}],
      "ornamental": [{"bId": 50, "bType": 5, "upLevel2": "51"}, {"bId": 51, "bType": 5, "price": 70}],
      "crops": [{"cId": 1, "outputGoods": "30"}], "pet": [{"pId": 5, "outputMoneyH": 100}],
      "PetMoney": {"X": 0}, "petUpStarAdd": {"1": {"money": 0}}})");
    Config(R"({"buildingLevelMax": 6})");
  }
};

TEST_F(Buildings, ValuesOfALevel) {
  // A negative bId finds the same row as its positive. Level 1 takes the row's own 100; level 3
  // takes 3000 from upLevel3 and adds the 9 of exOutputMoney.
  auto habitat = Make<TD_Building>(
      R"({"uId": 42, "mybId": 7, "bId": -20, "bLevel": 1, "isConfirm": 1, "exOutputMoney": 9})");
  EXPECT_EQ(habitat->getOutputMoneyFull(), 100);
  habitat->bLevel = 3;
  EXPECT_EQ(habitat->getOutputMoneyFull(), 3009);
  EXPECT_EQ(habitat->getPetMaxNum(), 5);
  EXPECT_EQ(habitat->GetSize(), (Vec2{5, 6}));
  // While a step is unconfirmed, skin and size are already those of the next level.
  habitat->bLevel = 2, habitat->isConfirm = 0;
  EXPECT_EQ(habitat->GetSkinLevel(), 3);
  EXPECT_EQ(habitat->GetSize(), (Vec2{5, 6}));
  EXPECT_FALSE(habitat->GetLeveupParm(6));
  habitat->bId = 999;
  EXPECT_EQ(habitat->GetSize(), Vec2());

  auto farm = Make<TD_Building>(R"({"bId": 40, "bLevel": 1, "inputcId": 1})");
  EXPECT_EQ(farm->GetOutputGoods(), 30);
  farm->bLevel = 4;
  // 30 * 150 / 100 = 45.
  EXPECT_EQ(farm->GetOutputGoods(), 45);
  // An ornament's upLevel2 names another building, and the step costs that building's price.
  EXPECT_EQ(Make<TD_Building>(R"({"bId": 50})")->getLvupMoney(), 70);
}

// The result names the first check that fails: highest level -1, player's level -2, money -3,
// FBMoney -4. Shortages pile up from the last check to the first, which pins the order as well as
// the codes.
TEST_F(Buildings, WhoMayRaiseALevel) {
  auto habitat = Make<TD_Building>(R"({"bId": 20, "bLevel": 1})");
  GD_Role& player = Player(R"({"level": 5, "money": 100, "FBMoney": 2})");
  EXPECT_EQ(habitat->canUplevel(), 0);
  player.FBMoney = 1;
  EXPECT_EQ(habitat->canUplevel(), -4);
  player.money = 99;
  EXPECT_EQ(habitat->canUplevel(), -3);
  player.level = 4;
  EXPECT_EQ(habitat->canUplevel(), -2);
  habitat->bLevel = 6;
  EXPECT_EQ(habitat->canUplevel(), -1);
}

TEST_F(Buildings, GoldOfAHabitat) {
  auto habitat =
      Make<TD_Building>(Concat(R"({"mybId": 7, "bId": 20, "bLevel": 2, "isConfirm": 1, "influenceRatio": 15,
                                              "settlementMoney": 10, "settlementDate": )",
                               kNow - 1800, "}"));
  Player(R"({"mypets": {"1": {"mypId": 1, "pId": 5, "mybId": 7}}})");
  // The pet earns 100 an hour, and 15 percent more makes 115. Half an hour gives 57 after cutting,
  // plus the 10 settled before.
  EXPECT_EQ(habitat->GetBuildMoney(), 67);
  MainData::role->mybuildings = {{1, habitat}};
  // The reminder is for the moment the habitat is full: 1000 - 67 = 933 are missing, which is 8
  // whole hours and 13 left over, or 406 seconds.
  EXPECT_EQ(GD_Role::Get巢穴提醒时间(), kNow + 933 / 115 * 3600 + 933 % 115 * 3600 / 115);
  SetTime(kNow + 40000);
  EXPECT_EQ(habitat->GetBuildMoney(), 1000);
  habitat->SetIsBusy(true);
  EXPECT_EQ(habitat->GetBuildMoney(), 0);
  MainData::role->mybuildings = nullptr;
  // With no habitat to fill, the answer is the largest int.
  EXPECT_EQ(GD_Role::Get巢穴提醒时间(), 2147483647);
}

}  // namespace
}  // namespace game
