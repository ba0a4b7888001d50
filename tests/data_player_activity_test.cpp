/*
 * Checks what the player's activity records work out from their own fields, the design tables, the
 * shared player and the server clock. A test usually fills the tables, makes a record or the
 * player from JSON, then changes a field or moves the clock and asks again, since the answers
 * follow the current state. The expected numbers come from the small tables inside the test.
 * Several records keep lists as text, such as "3,,7,", and skip the empty pieces when they read
 * them.
 */
#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/artifact.h"
#include "data/player/breed.h"
#include "data/player/couple.h"
#include "data/player/dungeon.h"
#include "data/player/enable.h"
#include "data/player/gem.h"
#include "data/player/growth.h"
#include "data/player/guild.h"
#include "data/player/ladder.h"
#include "data/player/line_up.h"
#include "data/player/marriage_message.h"
#include "data/player/mentorship.h"
#include "data/player/pet_market.h"
#include "data/player/role_skill.h"
#include "data/seeds/competition.h"
#include "data/seeds/gems.h"
#include "tests/data_player_kit.h"

namespace game {
namespace {

// Expected texts take the same lookup as the records, so they hold with or without a loaded
// language table.
String Text(const char* key) {
  return Lng::GetText(key);
}

struct Activities : PlayerWorld {};

TEST_F(Activities, GemEffectsAndLevels) {
  Tables(R"({"Gem": {"expUpLv": {"2": [10, 20, 40, 80, 160]}, "Item": [
      {"GemId": 101, "Quality": 2, "HP": 50, "HPAdd": 8, "PGAdd": 3, "MingGeType": "a,b"},
      {"GemId": 102, "Quality": 2, "MingGeType": "c,b"}, {"GemId": 103, "MingGeType": "ab"}]}})");
  auto gem = Make<TD_Gem>(R"({"GemId": 101, "gLevel": 4, "exp": 5})");
  ASSERT_EQ(gem->效果().Count(), 1);
  // Level 4 is three steps above the first: 50 + 3 * 8 = 74, and the next level adds another 8.
  // PGAdd without a PG makes no second effect.
  EXPECT_EQ(gem->效果()[0]->curValue, "+74");
  EXPECT_EQ(gem->效果()[0]->nextValue, "+82");
  EXPECT_EQ(gem->升级经验值(), 155);
  EXPECT_EQ(gem->溶解经验值(), 15);
  gem->gLevel = 5;
  EXPECT_TRUE(gem->已满级());
  EXPECT_EQ(gem->升级经验值(), 0);
  EXPECT_EQ(gem->效果()[0]->nextValue, "---");
  // Types are compared as whole pieces: a,b and c,b share b, while ab is a type of its own.
  EXPECT_TRUE(gem->HaveSameType(Make<TD_Gem>(R"({"GemId": 102})")));
  EXPECT_FALSE(gem->HaveSameType(Make<TD_Gem>(R"({"GemId": 103})")));
  EXPECT_EQ(Make<TD_Gem>(R"({"GemId": 999, "gLevel": 3})")->生命(), 0);
  Player(R"({"myGemFind": {"GemIds": "3,,7,"}})");
  EXPECT_EQ(MainData::role->myGemFind->FindGemCount(), 2);
}

TEST_F(Activities, GemMerchant) {
  Tables(
      R"({"GemMachineSeed": [{"Level": 30, "Day": 3, "Gems": "101:1|bad|205:2"}, {"Level": 10, "Day": 3}, {"Level": 50, "Day": 3}]})");
  GD_Role& player = Player(R"({"level": 35})");
  auto machine =
      Make<TD_GemMachine>(Concat(R"({"createLevel": 10, "createDateline": )", kNow - 2 * 86400, "}"));
  // Two days old, the machine is still within the 3 days of the row for level 10. After four days
  // it has moved on to 30, the next level, although the rows are not sorted.
  EXPECT_EQ(machine->CurGemMachine()->Level, 10);
  machine->createDateline = kNow - 4 * 86400;
  EXPECT_EQ(machine->CurGemMachine()->Level, 30);
  ASSERT_EQ(machine->GetGems().Count(), 2);
  EXPECT_EQ(machine->GetGems()[1]->GemId, 205);
  EXPECT_FALSE(machine->IsShow()) << "the feature is locked";
  player.Enable()->宝石商人()->SetEnabled(true);
  EXPECT_TRUE(machine->IsShow());
  EXPECT_EQ(machine->createLevel, 35) << "renewed after it was gone";
  player.level = 1;
  // The row follows createLevel, now 35, and not the player's level: 30 lies below 35, so 50 is
  // taken.
  EXPECT_EQ(machine->CurGemMachine()->Level, 50);
}

TEST_F(Activities, Hatchery) {
  Tables(R"({"Breed": {"breedTime": 3600}})");
  auto breed = Make<TD_Breed>(R"({"cell1": 1, "status1": 1, "cdEndTime1": 2000000000, "cell2": 1})");
  // Indices start at 0 while the fields count from 1: index 1 is cell2, which is open and has no
  // egg.
  EXPECT_EQ(breed->FirstCellOpenedWithoutEggIndex(), 1);
  EXPECT_TRUE(breed->NeedShowIcon());
  breed->SetEgg(1, 3015);
  breed->SetEgg(4, 1);
  EXPECT_EQ(breed->cdEndTime2, kNow + 3600);
  EXPECT_FALSE(breed->NeedShowIcon());
  breed->ClearCD(1);
  EXPECT_TRUE(breed->BreedCellItems()[1]->CanView());
  EXPECT_EQ(New<TD_Breed>()->FirstCellOpenedWithoutEggIndex(), -1);
}

TEST_F(Activities, Meditation) {
  Tables(
      R"({"Meditation": {"FreeChangeTimes": "2", "ChangeFBPrice": 10, "ChangeFBPriceSpan": 5, "reward": "gold|1",
             "Items": [{"reward3": "soul|20;x|3"}]}})");
  auto rewards = [](const char* file) {
    return Make<TD_Meditation>(Concat(R"({"file": ")", file, "\"}"))->GetCurMeditationRewards();
  };
  // Three equal pieces, here the 0, pay the reward3 of item 0; four different ones pay the general
  // reward.
  EXPECT_EQ(rewards("0|0|0|3").Data(), (std::vector<String>{"soul|20;x|3"}));
  EXPECT_EQ(rewards("1|2|3|4").Data(), (std::vector<String>{"gold|1"}));
  EXPECT_EQ(rewards("").Count(), 0);
  EXPECT_EQ(TD_Meditation::GetShowText("soul|20;x|3").view(), Concat(Text("Main.灵识"), "+20 "));
  auto meditation = New<TD_Meditation>();
  // Two changes are free, then the price grows: after 4 changes it is 10 + (4 - 2) * 5 = 20.
  for (auto [thrown, price] : std::initializer_list<std::pair<int, int>>{{1, 0}, {2, 10}, {4, 20}}) {
    meditation->changeTimes = thrown;
    EXPECT_EQ(meditation->GetChangeDiamond(), price);
  }
  EXPECT_EQ(meditation->GetFreeChangeCount(), 0);
}

TEST_F(Activities, Mentorship) {
  Tables(R"({"Mentor": {"MinDays": 3, "Chushi": {"Lv": 40}}})");
  auto bond = Make<TD_MentorShip>(R"({"uIdA": 7, "levelStart": 20})");
  EXPECT_FALSE(bond->disciple());
  EXPECT_EQ(bond->Get累计师德(), 0);
  GD_Role& player = Player(R"({"mentorUsers": {"7": {"uId": 7, "level": 25}}})");
  // The levels gained since levelStart are summed: 21 + 22 + 23 + 24 + 25 = 115.
  EXPECT_EQ(bond->Get累计师德(), 115);
  player.mentorUsers[7]->level = 70;
  // Levels count no further than 40, the Lv under Chushi: 21 to 40 sum to 610.
  EXPECT_EQ(bond->Get累计师德(), 610);
  EXPECT_EQ(bond->Get努力值(), 400);
  EXPECT_TRUE(bond->Is可以领取累计师德());
  bond->cgStartDateline = MainData::StartOfTodayInt() - 1;
  // A last time of yesterday leaves no missed day; two days earlier leaves two whole days between.
  EXPECT_EQ(bond->Get上一次连续旷工天数(), 0);
  EXPECT_TRUE(bond->Is可以传道());
  EXPECT_FALSE(bond->Is可以接受传功());
  bond->cgStartDateline -= 2 * 86400;
  EXPECT_EQ(bond->Get上一次连续旷工天数(), 2);
}

TEST_F(Activities, DungeonResult) {
  auto record = Make<TD_DunFightRecord>(R"({"exp": 120, "Amt": 300})");
  String simple = Concat(Text("Main.经验"), " +120 ", Text("Main.金币"), " +300");
  EXPECT_EQ(record->GetTextSimple(true), simple);
  record->Food = 5;
  record->giftStuff = Map<int, int>::NewEmpty();
  EXPECT_EQ(record->GetText().view(),
            Concat("<color=#06a411ff>", simple, "</color> ", Text("Main.食物"), " +5"));
  record->giftStuff.Set(901, 2);
  EXPECT_TRUE(record->GetText().view().ends_with("\n<color=#0606c9ff> 901+2</color>"));
}

TEST_F(Activities, CouplesAndWeddings) {
  Player(R"({"uId": 40, "uName": "me"})");
  EXPECT_TRUE(Make<TD_CouplePet>(R"({"rewarded": "12,40"})")->IsMeRewarded());
  // 400 contains 40 as text but not as a piece.
  EXPECT_FALSE(Make<TD_CouplePet>(R"({"rewarded": "400"})")->IsMeRewarded());
  EXPECT_EQ(TD_Wedding::FromCouple(Make<TD_Couple>(R"({"wsTime": 100})"))->weTime, 3700);
  auto times = Make<TD_WeddingTimes>(R"({"sTime": 100000, "times": "3,250,0"})");
  // The numbers in times cover an hour apiece from sTime: hour 1 has 250 and is busy, hour 0 with
  // 3 is not. Times before the start or past the last number are not busy either.
  for (auto [after, busy] : std::initializer_list<std::pair<int, bool>>{
           {3600, true}, {3599, false}, {-10, false}, {-3600, false}, {3 * 3600, false}})
    EXPECT_EQ(times->IsBusy(100000 + after), busy) << after;
}

TEST_F(Activities, NewsOfMarriages) {
  Player(R"({"uId": 40})");
  // A text that the language lacks stands for its key.
  auto common =
      Make<TD_CsMsg_Common>(R"({"type": "Divorce", "args": {"uId1": 40, "uName1": "me", "uName2": "you"}})");
  // uId1 is the player, so the text says "you" in the player's language in place of the stored
  // name.
  EXPECT_EQ(common->GetInfo(),
            Replace(Replace(Text("Marry.M与N离婚了"), "$0", Text("Main.你")), "$1", String("you")));
  common->type = "Propose";
  EXPECT_EQ(common->GetInfo(), "");
  auto proposal = Make<TD_CsMsg_Propose>(R"({"type": "Propose", "args": {"ring": 3}})");
  EXPECT_EQ(proposal->GetInfo(), "");
  proposal->args->ring = 1;
  EXPECT_NE(proposal->GetInfo(), "");
}

TEST_F(Activities, LadderGrades) {
  Tables(
      R"({"ladder": [{"ladderId": 1, "cup": 0}, {"ladderId": 2, "cup": 100}, {"ladderId": 3, "cup": 300}]})");
  auto ladder = Make<TD_Ladder>(R"({"cup": 99, "ladderId": 1})");
  EXPECT_EQ(ladder->GetNextSeed()->ladderId, 2);
  ladder->cup = 100;
  // The next grade follows from cup alone; ladderId is still 1 here.
  EXPECT_EQ(ladder->GetNextSeed()->ladderId, 3);
  ladder->cup = 300;
  EXPECT_FALSE(ladder->GetNextSeed());
  EXPECT_EQ(ladder->GetChampionSeed()->ladderId, 3);
}

TEST_F(Activities, TimesOfActivities) {
  Tables(R"({"escort": {"rob": {"CD": 60}}})");
  auto escort = Make<TD_Escort>(R"({"escortDateline": 100, "robDateline": 10})");
  EXPECT_EQ(escort->GetEscortRemainTime(200), 0);
  // 10 + 60 - 100 = -30: this value may go below zero, while GetRobLeftCDSecond stops at 0.
  EXPECT_EQ(escort->GetRobRemainTime(100.5), -30);
  EXPECT_EQ(escort->GetRobLeftCDSecond(100.5), 0);

  auto space = Make<TD_MagicSpace>(Concat(R"({"cell3": 1, "cdEndTime3": )", kNow, R"(, "cdEndTime4": 5})"));
  // The end time of cell 4 is earlier, but that cell is not open, so it does not count.
  EXPECT_EQ(space->Get魔力提醒时间(), kNow);
  // At the end second itself the cell is still taken; one second later it is free.
  EXPECT_FALSE(space->GetSpace());
  SetTime(kNow + 1);
  EXPECT_TRUE(space->GetSpace());
  EXPECT_EQ(New<TD_MagicSpace>()->Get魔力提醒时间(), 2147483647);

  auto trade = Make<TD_Trade>(R"({"NPCId": 161, "tradeuIds": "5,,6",
      "settings": {"TradeBaseMoney": 250, "TradeNPC": [{"incomeRatio_money": 30}]}})");
  // 250 * 30 / 100 = 75. The row has no Id, so 161 is matched to it by position; 170 has no row
  // and earns 0.
  EXPECT_EQ(trade->GetTradeAmt(), 75);
  EXPECT_EQ(trade->tradeuIds_Ex(), (std::vector<int>{5, 6}));
  trade->NPCId = 170;
  EXPECT_EQ(trade->GetTradeAmt(), 0);
}

TEST_F(Activities, MoonCardDays) {
  GD_Role& player = Player(R"({"mymcard": {"startTime": 1000000, "days": "10"}})");
  // days holds one digit a day from startTime: 1 for the first, 0 for the second. The day number
  // is cut toward zero, so up to 86399 seconds before the start still count as the first day. A
  // day past the end of the text counts as not taken.
  for (auto [after, taken] : std::initializer_list<std::pair<int, bool>>{
           {0, true}, {-86399, true}, {-86400, false}, {86400, false}, {2 * 86400, false}}) {
    SetTime(1000000 + after);
    EXPECT_EQ(player.mymcard->Is今日已领取(), taken) << after;
  }
}

TEST_F(Activities, Guild) {
  Tables(
      R"({"petLevel": [{"pLevel": 1, "feedExp": 15}, {"pLevel": 2, "feedExp": 7}], "guild": {"pet": {"reqGLv": 3}}})");
  GD_Role& player = Player(R"({"myGuild": {"gId": 7, "mems": {"42": {"uId": 42, "sId": 3, "pos": 2}}}})");
  TD_Guild& guild = *player.myGuild;
  // A pet left with the guild gets 60 percent of feedExp, rounded down: 15 gives 9, and 7 gives
  // 4.2 and so 4.
  EXPECT_EQ(guild.公会寄养经验(1), 9);
  EXPECT_EQ(guild.公会寄养经验(2), 4);
  EXPECT_EQ(guild.GetMensMap()[42]->serverId, 3);
  guild.UseAutoFeedTime();
  EXPECT_EQ(guild.AutoFeedPetTime(), kNow + 600);
  EXPECT_TRUE(Make<TD_GuildBuilding>(R"({"bType": "pet"})")->Seed());
  EXPECT_FALSE(Make<TD_GuildBuilding>(R"({"bType": "main"})")->Seed());
  EXPECT_EQ(Make<TD_GuildShop>(R"({"itemsHad": "a||b"})")->itemsHad_ex().size(), 2u);
}

TEST_F(Activities, SkillsAndFragments) {
  Tables(
      R"({"roleSkillOther": {"LvExp": {"3": 200, "4": 400}}, "petFragment": [{"psId": 1, "exchangeNum": 30, "minNum": 10}]})");
  auto skill = Make<TD_RoleSkill>(R"({"lv": 3, "exp": 250})");
  // exp is a running total: level 3 began at 200 and level 4 begins at 400, so 50 of 200 are done.
  EXPECT_EQ(skill->GetCurExp(), (Vec2{50, 200}));
  skill->lv = 4;
  EXPECT_EQ(skill->GetCurExp(), Vec2());
  auto fragments = Make<TD_PetFragment>(R"({"psId": 1, "psNum": 12})");
  // 12 own fragments and 17 general ones make 29, one short of exchangeNum 30.
  MainData::role->uniFrag = 17;
  EXPECT_FALSE(fragments->可以万能兑换() || fragments->可以兑换() || fragments->可以花钻兑换());
  MainData::role->uniFrag = 18;
  EXPECT_TRUE(fragments->可以万能兑换());
}

TEST_F(Activities, LineUpOfAnotherPlayer) {
  auto pet = Make<TD_FightPet>(
      R"({"artifacts": [{"artifactsId": 5, "artifactsLevel": 3}, {"artifactsId": 6}], "gems": []})");
  EXPECT_EQ(pet->getShenQiInfo().view(), Concat("`cffffff5  ", GameUtil::多语言替换X级("3"), "`C|`cffffff6  ",
                                                GameUtil::多语言替换X级("0"), "`C"));
  EXPECT_EQ(pet->GetGemsInfo(), Text("User.没有宝石"));
}

}  // namespace
}  // namespace game
