// The day's targets.
#include "core/calendar.h"
#include "data/player/daily_target.h"
#include "data/player/enable.h"
#include "data/player/ladder.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "tasks/daily/daily_form.h"
#include "tests/kit/island.h"
#include "tests/kit/screens.h"
#include "village/village_ui.h"

using namespace game;

namespace {

// Signing in alone gives no daily targets: the table has to ask the server for them, and Logic()
// runs only once the answer has filled myDailyTarget.
class DailyTest : public kit::IslandTest {
 protected:
  DailyTest() {
    SignIn();
    Table().CreateDailyTaget();
    WaitForAnswer([&] { return bool(Me().myDailyTarget); });
    Table().Logic();
  }
  SD_DailyTarget& Table() { return *MainData::sd_allseeds()->DailyTarget(); }
  // An unknown name throws, so a misspelt target ends the test with that name instead of returning
  // a reference to nothing.
  SD_DailyTargetItem& Target(const char* op) {
    for (const auto& target : Table().items) {
      if (target->op() == op) return *target;
    }
    throw std::runtime_error(op);
  }
  // Reads the server's own record, through ChangePlayer though nothing is changed, so the tests
  // can tell what was sent from what the client merely counts.
  int AtServer(const char* count) {
    int value = 0;
    ChangePlayer([&](BonDocument player) { value = player["myDailyTarget"][count].AsInt(); });
    return value;
  }
};

}  // namespace

TEST_F(DailyTest, CountsUpToTheLimitAndTellsTheServer) {
  // 4 + 3 would be 7, but the target stops at 5, and the server must be told 5 as well.
  Me().UpdateDailyTaget("collMoney", 4);
  Me().UpdateDailyTaget("collMoney", 3);
  EXPECT_EQ(Target("collMoney").CurTimes(), 5);
  WaitForAnswer([&] { return AtServer("collMoney") == 5; });
  // At the limit a further report must cause no request. The 50 reported for the arena is ignored:
  // its count of 3 follows from the two ladder numbers set here.
  ExpectNotAsked([&] {
    Me().UpdateDailyTaget("collMoney", 1);
    Me().myLadder = New<TD_Ladder>();
    Me().myLadder->buyTimes = 2;
    Me().myLadder->times = 9;
    Me().UpdateDailyTaget("arena", 50);  // the ladder knows it better
  });
  EXPECT_EQ(Target("arena").CurTimes(), 3);
}

TEST_F(DailyTest, WhatIsDoneWhileTheNewDayIsAskedForBelongsToIt) {
  EnterIsland();
  Me().UpdateDailyTaget("collMoney", 3);
  WaitForAnswer([&] { return AtServer("collMoney") == 3; });
  auto* village = TryFind("VillageUI")->Get<VillageUI>();
  // The server's clock goes a day ahead and the client's login day a day back, so both find that
  // the day has changed. The late answer leaves a gap in which the player can still act.
  server::TurnClock tomorrow(kDay);
  MainData::LoginDay -= kDay;
  server.Misbehave("manor/index/refreshByDay", server::LocalServer::Fault::Late);
  isServerSlow = true;
  WaitForRoute("gs manor/index/refreshByDay");
  ASSERT_TRUE(village->IsChangingDay());
  Me().UpdateDailyTaget("collMoney", 1);
  WaitForAnswer([&] { return !village->IsChangingDay(); });
  // One, not four: yesterday's 3 are gone, and the one reported during the change is neither lost
  // nor counted for the old day.
  EXPECT_EQ(Target("collMoney").CurTimes(), 1);
  isServerSlow = false;
  WaitForServer();
  EXPECT_EQ(AtServer("collMoney"), 1);
}

TEST_F(DailyTest, TheBarFillsFromStepToStep) {
  struct Case {
    int points, width;
  };
  // Each of the three steps takes 100 of the 300, however many points it spans. 35 lies halfway
  // from 20 to 50, so 100 + 50 = 150; 99 gives 200 + 49 * 100 / 50 = 298. Zero still draws 1, and
  // points past the last step add nothing.
  for (auto [points, width] : std::initializer_list<Case>{
           {0, 1}, {10, 50}, {20, 100}, {35, 150}, {50, 200}, {99, 298}, {100, 300}, {140, 300}}) {
    EXPECT_EQ(DailyTarget::FilledWidth({20, 50, 100}, points, 300), width) << points;
  }
}

TEST_F(DailyTest, RewardsAreTakenStepByStep) {
  EnterIsland();
  // Ten is reported for each, and what exceeds a target's limit doesn't count. The sum is 124,
  // which reaches the step at 120 but not the one at 150.
  for (const char* target : {"dungeon", "feedPet", "collGoods", "collMoney", "upPetGift", "gem", "train",
                             "dungeonHigh", "dungeonLegend", "magicspace", "breedPet"})
    Me().UpdateDailyTaget(target, 10);
  OpenPanel<DailyTarget>("DailyTarget");
  SavePicture("daily_target");
  EXPECT_EQ(Reads("DailyTarget"),
            "每日目标|…|今日活跃度 "
            "124|30|60|90|120|150|在竞技场挑战|+3|0/5|前往|接待来访的商队|+3|0/3|前往|领取免费体力|+3|0/"
            "2|前往|兑换金币|+3|0/1|前往|兑换体力|+3|0/1|前往|可领取|50|领取");
  EXPECT_EQ(Me().myDailyTarget->getCurTotalScore(), 124);
  int64_t gold = Me().money;
  int crystals = Me().YueLi;
  for (int step : {30, 60, 90, 120}) {  // gold is for the diligent
    // Checked before each tap, so the 50000 gold can come only with the last of the four steps.
    EXPECT_EQ(Me().money, gold) << step;
    Tap("领奖/领");
    WaitForAnswer([&] { return AtServer("rewardProgress") == step; });
    Wait(1.5f);
  }
  EXPECT_EQ(Me().money, gold + 50000);
  EXPECT_EQ(Me().YueLi, crystals + 50 + 100 + 200 + 350);
  SavePicture("daily_target_taken");
  // 150 - 124 = 26.
  EXPECT_EQ(Reads("不足/内容"), "再得 26 点活跃度就有奖励");
  EXPECT_EQ(Me().money, gold + 50000);  // the server agrees
  // Moves the last step to either side of the 124 points: 125 is out of reach, 124 is enough.
  Table().reward[4]->actPercent = 125;
  EXPECT_FALSE(Me().myDailyTarget->Is当前有可领取奖品());
  Table().reward[4]->actPercent = 124;
  EXPECT_TRUE(Me().myDailyTarget->Is当前有可领取奖品()) << "just enough";
  Me().Enable()->竞技场()->SetEnabled(false);
  // GoTo calls back when it leads somewhere. A closed arena must not call back, while the breeding
  // target must do so even with its feature switched off, and before GoTo returns.
  GoTo(Target("arena"), [] { FAIL() << "the arena is closed"; });
  Me().Enable()->繁殖()->SetEnabled(false);
  bool isLeft = false;
  GoTo(Target("breedPet"), [&] { isLeft = true; });
  EXPECT_TRUE(isLeft);
}
