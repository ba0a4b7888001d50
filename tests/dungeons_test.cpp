// Dungeons: which are open, the map that leads to them, fights, sweeps, stars, and where things drop.
#include "battle/fight_ui.h"
#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/dungeon.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/player_level.h"
#include "data/seeds/server_config.h"
#include "data/seeds/tasks.h"
#include "dungeons/areas/drops.h"
#include "dungeons/areas/old_area_screen.h"
#include "dungeons/areas/task_goal.h"
#include "dungeons/areas/world_map.h"
#include "dungeons/formation/buzhen.h"
#include "dungeons/formation/sweep_result.h"
#include "dungeons/results/dungeon_result.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "pets/screen/pet_screen.h"
#include "tasks/model/task.h"
#include "ui/drop_sources.h"
#include "ui/panels/full_window.h"
#include "ui/root/goodbye.h"

namespace game {
namespace {

using server::BonArray;
using server::BonDocument;

// Plays the dungeon screens from the world map through an area and the formation window to fights,
// sweeps and the places where things drop. Most tests start with Prepare, which writes level,
// stamina, formation and scores into the server's player, reloads, and then sets by hand which
// dungeons the client holds open. OpenArea and Visit tap on from there, in that order, until the
// formation window is up. Server and client keep separate copies of the player: ChangePlayer
// alters the first, Me() is the second, and Reload brings the server's state across. Tests that
// ask what was really saved therefore Reload and read again.
class DungeonTest : public kit::IslandTest {
 protected:
  using Stars = std::vector<std::pair<int, int>>;

  // With these stars by difficulty, and the dungeons up to `lastOpen` open.
  void Prepare(int lastOpen, const std::vector<Stars>& won = {}, int level = 30) {
    ChangePlayer([&](BonDocument player) {
      player.Set("level", level);
      player.Set("mana", 100);
      // Nine places parted by commas, counted from 0: pet 3 stands at 0, pet 4 at 2, pet 1 at 4
      // and pet 2 at 7. Tests that swap or clear places rely on this layout.
      player.Set("mysave", BonDocument{{"1", "3,,4,,1,,,2,"}});
      // Pets follow the player's level, so a test that wants a lost fight has to lower them again
      // after Prepare.
      for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", level);
      BonDocument record;
      for (size_t diff = 0; diff < won.size(); ++diff) {
        BonArray scores;
        for (auto [id, score] : won[diff]) scores.Add(BonDocument{{"DunId", id}, {"score", score}});
        // Difficulty 0 is kept under "Dun" without a number, the harder ones under "Dun1" and
        // "Dun2".
        record.Set(diff ? Concat("Dun", diff) : String("Dun"), scores);
      }
      player.Set("myDungeon", record);
    });
    // Drops the client's old scores, so that what is read after Reload comes from the record just
    // written. The open sets are filled after Reload because they belong to the client and must
    // hold just the dungeons up to lastOpen.
    Me().myDungeon = nullptr;
    Reload();
    Me().openFuBens().clear();
    Me().preOpenFuBens().clear();
    // An area has eight dungeons, numbered from 01 to 08. After 30107 comes 30108, and 30108 + 93
    // gives 30201, the first of the next area. A lastOpen below 30101 opens none.
    for (int id = 30101; id <= lastOpen; id = id % 100 < 8 ? id + 1 : id + 93) Me().openFuBens().insert(id);
  }
  DunAreaNewUI& OpenArea(int area) {
    OpenPanel<DunWorldMapUI>("DunWorldMapUI");
    Tap(Concat("DunWorldMapUI/卷/Viewport/Content/AreaRoot/", area, "/Icon"));
    return *AwaitPanel<DunAreaNewUI>();
  }
  void Visit(int dungeon) {
    Tap(In("DunAreaNewUI", Concat(dungeon))->FindDeep("Btn战斗"));
    AwaitPanel<Buzhen>();
  }
  // One character for each row: x when locked, otherwise its stars as a digit. "310xxxxx" reads as
  // three stars, one star, open but not won, and five locked.
  static std::string Locks(const DungeonRows& rows) {
    std::string text;
    for (const auto& row : rows) text += row->isLock ? 'x' : char('0' + row->score);
    return text;
  }
};

TEST_F(DungeonTest, ADungeonWaitsForTheStarsBeforeIt) {
  Prepare(30106, {{{30101, 3}, {30102, 1}}, {{30101, 2}}});
  // Dungeons up to 30106 are in the open set, yet 30104 is locked because 30103 before it has no
  // star. Being in the set is needed but not enough.
  EXPECT_EQ(Locks(RowsOfArea(301, 0)), "310xxxxx");
  // 30102 opens here since 30101 has stars at this difficulty and 30102 has one at the easier one.
  // 30103 stays locked, being not yet won at difficulty 0.
  EXPECT_EQ(Locks(RowsOfArea(301, 1)), "20xxxxxx") << "open by the star of the easier one";
  EXPECT_EQ(Locks(RowsOfArea(301, 2)), "0xxxxxxx");
  Prepare(30202, {{{30101, 3}, {30108, 3}, {30201, 3}}});
  // 30201 has three stars at difficulty 0, but the dungeon before it, 30108, has none at
  // difficulty 1, so the chain breaks at the area's border.
  EXPECT_EQ(Locks(RowsOfArea(302, 1)), "xxxxxxxx") << "nothing is won at the end of the area before";
  EXPECT_EQ(Locks(RowsOfArea(302, 0)), "30xxxxxx");
  Me().openFuBens().clear();
  Me().preOpenFuBens().insert(30101);
  EXPECT_EQ(Locks(RowsOfArea(301, 0)), "3xxxxxxx") << "about to open is open";
}

TEST_F(DungeonTest, TheMapLeadsToAFight) {
  // With a VIP level, the check further down that the fight can't be skipped speaks of the first
  // visit and not of a missing VIP level. It comes before Prepare, whose Reload carries it to the
  // client.
  ChangePlayer([](BonDocument player) { player.Set("vipLevel", 1); });
  Prepare(30102);
  DunAreaNewUI& area = OpenArea(301);
  SavePicture("dungeon_area");
  // 30102 is in the open set but reads as closed, since 30101 has no star yet. 0/24 is eight
  // dungeons of three stars.
  EXPECT_EQ(Reads("DunAreaNewUI"),
            "青草原野|1. 原野入口|5|挑战|2. 小鸡草坡|还没有开放|3. 绵羊山坡|还没有开放|4. "
            "风车小屋|还没有开放|5. 花海|还没有开放|0/24|全三星奖励|20|普通");
  EXPECT_EQ(area.stars->GetText(), "0/24");
  int exp = Me().levelExp, mana = Me().mana;
  Visit(30101);
  SavePicture("dungeon_formation");
  EXPECT_EQ(Reads("Buzhen/副本"), "原野入口|掉落|5|扫荡|进攻");
  EXPECT_FALSE(Get<Buzhen>("Buzhen")->button_扫荡->interactable) << "never won";
  Ref<FightConfig> fight = WatchFight().cfg;
  ASSERT_TRUE(fight->IsWin());
  EXPECT_FALSE(fight->canSkipFight) << "the first time it is watched";
  SavePicture("dungeon_won");
  EXPECT_EQ(Me().mana, mana - 5);
  EXPECT_GT(Me().levelExp, exp);
  LeaveFight();
  EXPECT_FALSE(TryFind("Buzhen"));
  Wait(1);
  // The number of stars depends on how the fight went, so it is read once and the label and the
  // reloaded score are held against it.
  int won = Me().GetMyDungeonScores_Ex(0).Get(30101)->score;
  EXPECT_GE(won, 1);
  EXPECT_EQ(area.stars->GetText(), Concat(won, "/24").c_str());
  SavePicture("dungeon_area_won");
  kit::ExpectSameBooks(server);
  Reload();
  EXPECT_EQ(Me().GetMyDungeonScores_Ex(0).Get(30101)->score, won) << "the server remembers";
  Tap("DunAreaNewUI/UI_按钮_关闭2");
  WaitUntil([&] { return !TryFind("DunAreaNewUI"); });
  Wait(0.5f);
  SavePicture("dungeon_map");
  // The last number is the stamina, 100 less the 5 that the fight cost.
  EXPECT_EQ(Reads("DunWorldMapUI"),
            "青草原野|打通青草原野并接受新任务后开放|打通迷雾森林并接受新任务后开放|"
            "打通月牙海湾并接受新任务后开放|打通炽热火山并接受新任务后开放|打通雪顶山谷并接受新任务后开放|"
            "副本地图|95");
}

TEST_F(DungeonTest, WhatIsWonWithAllStarsCanBeSwept) {
  ChangePlayer([](BonDocument player) {
    // Two blessings for five sweeps: both must be used up by the end, and the other three sweeps
    // go without.
    player.Set("myWorship", BonDocument{{"uId", player["uId"]}, {"wLevel", 1}, {"dunExpTimes", 2}});
  });
  Prepare(30103, {{{30101, 3}, {30102, 2}}});
  OpenArea(301);
  Visit(30102);
  EXPECT_FALSE(Get<Buzhen>("Buzhen")->button_扫荡->interactable) << "a star is missing";
  Tap("Buzhen/副本/UI_按钮_关闭2");
  WaitUntil([&] { return !TryFind("Buzhen"); });
  Wait(0.6f);
  Visit(30101);
  Tap("Buzhen/副本/牌/信息");
  Wait(0.4f);
  SavePicture("dungeon_info");
  EXPECT_EQ(Reads("Buzhen_DunInfo"), "副本奖励|金币：52|魔晶：12|经验：13|食物：26|青苔草|怪兽糖果");
  Tap("Buzhen_DunInfo/窗口/关");
  Wait(0.4f);
  int64_t gold = Me().money;
  int counted = CountedToday("dungeon");
  Tap("Buzhen/副本/button_扫荡");
  WaitForServer();
  auto& result = *AwaitPanel<Buzhen_DunSweepResultUI>();
  WaitUntil([&] { return !result.扫荡阻挡块->IsActiveSelf(); });
  Wait(0.3f);
  SavePicture("dungeon_sweep");
  EXPECT_EQ(result.扫荡中提示->GetText(), "...");
  EXPECT_EQ(Me().myWorship->dunExpTimes, 0) << "the first two were blessed";
  // Scrolls the list back to its start before the picture is taken.
  result.sweepResult->content->SetPosition({});
  Frames(2);
  SavePicture("dungeon_sweep_blessed");
  std::vector<std::string> said = Texts("Buzhen_DunSweepResultUI");
  // The amounts are those the info window promised for one run. Five sweeps must show each of them
  // five times.
  for (const char* amount : {"+52", "+12", "+26"}) EXPECT_EQ(std::ranges::count(said, amount), 5) << amount;
  EXPECT_EQ(result.Owner().GetBelow<Buzhen_DunSweepResultItemUI>()->魔晶->GetText(), "+12");
  EXPECT_EQ(result.sweepResult->content->ChildCount(), 5);
  EXPECT_EQ(Me().money, gold + 5 * 52);
  // Five sweeps at 5 stamina each take 25 from 100.
  EXPECT_EQ(Me().mana, 75);
  EXPECT_EQ(CountedToday("dungeon"), counted + 5);
  kit::ExpectSameBooks(server);
  Reload();
  EXPECT_EQ(Me().myWorship->dunExpTimes, 0);
  Tap("Buzhen_DunSweepResultUI/窗口/UI_按钮_绿l");
  Wait(0.5f);
  // Changed on the client alone. 3 is below the 5 a fight costs, so the tap must end in the
  // message and not in a fight.
  Me().mana = 3;
  Tap("Buzhen/副本/进攻/UI_按钮_绿l");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "体力不足");
}

// The server has booked the fight by then.
TEST_F(DungeonTest, AFightThatTheEndOfTheGameInterruptsCounts) {
  Prepare(30102);
  MainData::loginState = MainData::LoginState::已经登录;
  MainData::sd_allseeds()->DailyTarget()->CreateDailyTaget();
  // The daily target is made by a request, and the count of dungeons is read from it below, so the
  // answer has to be in first.
  WaitForAnswer([&] { return bool(Me().myDailyTarget); });
  auto task = New<Task>(99);
  task->id = 50999;
  task->finishConditions = {};
  task->finishConditions.push_back(New<TaskCondition_Monster>(ConditionNumbers("30101|10101|99")));
  Me().TaskManager()->tasks_已接.Add(task);
  int each = Me().GetMonsterCount(30101, 10101, 0), fights = 0;
  // Were this 0, the comparison of totalCount at the end would hold even if no monster had been
  // counted.
  ASSERT_GT(each, 0);
  // Round one says goodbye while the fight is still on screen, round two after it was watched to
  // its end. Both must count the same, so the expected totals grow by one fight a round.
  for (bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    OpenArea(301);
    Visit(30101);
    if (isOver) {
      EXPECT_FALSE(WatchFight().cfg->canSkipFight) << "for VIPs";
    } else {
      Attack();
      WaitForAnswer([&] { return TryFind("FightUI") && Sees("FightUI"); });
    }
    SayGoodbye();
    ++fights;
    ChangePlayer([&](BonDocument player) {
      EXPECT_EQ(player["myDailyTarget"]["dungeon"].AsInt(), fights);
      BonArray running = player["myMission"]["runing"].AsBonArray();
      // A failed ASSERT leaves just this lambda, which is enough to keep running[0] from being
      // read when the list is empty.
      ASSERT_EQ(running.Count(), 1);
      TD_MissionRunning kept;
      kept.mFile = running[0]["mFile"].AsString();
      // Reads the saved progress back through the task's own loading code, into a fresh condition
      // with the same numbers, so the test needs to know nothing of the saved text's form.
      Task again(99);
      again.finishConditions = {};
      again.finishConditions.push_back(New<TaskCondition_Monster>(ConditionNumbers("30101|10101|99")));
      again.LoadFromData(kept);
      EXPECT_EQ(again.finishConditions[0]->totalCount, fights * each);
    });
  }
}

// Bought, or grown by itself.
TEST_F(DungeonTest, WithNewStaminaTheSweepsGoOn) {
  Prepare(30101, {{{30101, 3}}});
  // Prepare sets the stamina to 100, so this must follow it and needs a Reload of its own. 12 pays
  // for two sweeps at 5 each and leaves 2.
  ChangePlayer([](BonDocument player) { player.Set("mana", 12), player.Set("FBMoney", 500); });
  Reload();
  OpenArea(301);
  Visit(30101);
  Buzhen& window = *Get<Buzhen>("Buzhen");
  EXPECT_EQ(window.sweepTimes->value, 2);
  Tap("Buzhen/副本/button_扫荡");
  WaitForServer();
  auto& result = *AwaitPanel<Buzhen_DunSweepResultUI>();
  WaitUntil([&] { return !result.扫荡阻挡块->IsActiveSelf(); });
  Wait(0.3f);
  Tap("Buzhen_DunSweepResultUI/窗口/UI_按钮_绿l");
  Wait(0.5f);
  EXPECT_FALSE(window.button_扫荡->interactable);
  const int pause = MainData::sd_allseeds2->manaSetting->spaceTime;
  ChangePlayer([&](BonDocument player) {
    // Four pauses are moved into the past on both sides, here and on the client below, so that the
    // two agree on what has grown: 2 + 4 = 6, enough for one sweep.
    player.Set("manaLastGetDate", player.GetInt("manaLastGetDate") - 4 * pause);
  });
  Me().manaLastGetDate -= 4 * pause;
  Wait(0.2f);
  SavePicture("dungeon_sweep_again");
  EXPECT_EQ(Me().mana, 6);
  EXPECT_TRUE(window.button_扫荡->interactable);
  EXPECT_EQ(window.sweepTimes->value, 1);
  Me().mana = 100;
  Wait(0.2f);
  // 100 would pay for twenty sweeps, but the count returns to the 2 of the last time. After a lack
  // of stamina it goes back up to what was chosen and no further.
  EXPECT_EQ(window.sweepTimes->value, 2) << "as many as before";
  window.sweepTimes->value = 7;
  // Any change of stamina makes the window look at its count again. A number that can still be
  // paid for must survive that.
  Me().mana = 101;
  Wait(0.2f);
  EXPECT_EQ(window.sweepTimes->value, 7) << "the player's own choice";
}

// The defenders are kept at the server, which may answer late.
TEST_F(DungeonTest, WhoDoesSomethingElseBeforeHisFightBeginsHasNone) {
  constexpr const char* kAttack = "Buzhen/副本/进攻/UI_按钮_绿l";
  // What is tapped after the attack while the server is silent, and the panel that must be on top
  // in the end. The attack itself stands last because its round ends in a fight and leaves the
  // loop.
  const struct {
    const char *next, *opens;
  } kCases[] = {{"Buzhen/副本/button_扫荡", "Buzhen_DunSweepResultUI"},
                {"Buzhen/副本/牌/信息", "Buzhen_DunInfo"},
                {"Buzhen/副本/UI_按钮_关闭2", "DunAreaNewUI"},
                {kAttack, "FightUI"}};
  Prepare(30101, {{{30101, 3}}});
  SetSceneType(GD_Role::MySaveType::防守阵型);
  OpenArea(301);
  for (const auto& [next, opens] : kCases) {
    SCOPED_TRACE(next);
    Visit(30101);
    Buzhen& window = *Get<Buzhen>("Buzhen");
    // Exchanges pets 3 and 1, so the window holds an arrangement that is not kept yet when the
    // attack is tapped.
    std::swap(window.buzhenItems[0], window.buzhenItems[4]);
    // Both taps fall before any answer. The late answer to the first must not start a fight over
    // what the second has opened, while two taps on the attack still give a fight.
    WhileSilent([&] {
      Tap(kAttack);
      Tap(next);
    });
    WaitForServer();
    Wait(2);
    EXPECT_EQ(bool(TryFind("FightUI")), next == kAttack);
    EXPECT_TRUE(Panels()->Children().back()->Name() == opens);
    if (next == kAttack) break;
    if (auto* result = Panels()->GetBelow<Buzhen_DunSweepResultUI>()) result->Btn_关闭();
    if (auto* info = TryFind("Buzhen_DunInfo")) info->DestroyNow();
    Wait(0.5f);
    // In the round that closes the window it is already gone, and a tap on it would find nothing.
    if (TryFind("Buzhen")) Tap("Buzhen/副本/UI_按钮_关闭2");
    WaitForAnswer([&] { return !TryFind("Buzhen"); });
    Wait(0.6f);
  }
}

TEST_F(DungeonTest, AResultThatIsCoveredMeanwhileCanBeClosed) {
  Prepare(30101, {{{30101, 3}}});
  OpenArea(301);
  Visit(30101);
  Tap("Buzhen/副本/button_扫荡");
  WaitForAnswer([&] { return TryFind("Buzhen_DunSweepResultUI"); });
  // Covers the result while the sweeps may still be showing. After the way back the list must be
  // complete with its five entries, and the button must work.
  OpenScreen("PetBag");
  WaitForAnswer([&] { return TryFind("PetBag"); });
  Wait(0.8f);
  FullWindowManager::Instence()->Back();
  Wait(2);
  auto* result = Panels()->GetBelow<Buzhen_DunSweepResultUI>();
  EXPECT_EQ(result->sweepResult->content->ChildCount(), 5);
  Tap("Buzhen_DunSweepResultUI/窗口/UI_按钮_绿l");
  WaitUntil([&] { return !TryFind("Buzhen_DunSweepResultUI"); });
}

// At 14 another pet may fight, and has a place.
TEST_F(DungeonTest, ANewLevelOpensItsPlacesAtOnce) {
  Prepare(30101, {{{30101, 3}}}, 13);
  ChangePlayer([](BonDocument player) {
    // One point short of level 14, so the experience of the sweep is enough to raise the level
    // while the formation window is open behind the result.
    player.Set("levelExp", MainData::sd_allseeds()->UserUpLevel()->getNewUpLevelExp(13) - 1);
    player.Set("mysave", BonDocument{{"1", ",,,,1,,,2,"}});
  });
  Reload();
  OpenArea(301);
  Visit(30101);
  Buzhen& window = *Get<Buzhen>("Buzhen");
  EXPECT_TRUE(window.buzhenItems[0]->isLocked);
  // Pet 2 now stands at 4 and pet 1 at 7. Opening the new places must not put back the kept
  // formation, which has pet 1 at 4; this is checked at the end.
  std::swap(window.buzhenItems[4], window.buzhenItems[7]);  // not kept yet
  Tap("Buzhen/副本/button_扫荡");
  WaitForAnswer([&] { return TryFind("Buzhen_DunSweepResultUI"); });
  Wait(2);
  EXPECT_EQ(Me().level, 14);
  Tap("Buzhen_DunSweepResultUI/窗口/UI_按钮_绿l");
  Wait(3);
  SavePicture("dungeon_new_place");
  EXPECT_FALSE(window.buzhenItems[0]->isLocked);
  EXPECT_EQ(window.buzhenItems[4]->pet->mypId, 2);
  EXPECT_EQ(window.text_可上阵->GetText(), Replace(Lng::GetText("UI.可上阵_只怪兽"), "$0", 3));
}

TEST_F(DungeonTest, WeekendsDoubleTheExperience) {
  Prepare(30101, {{{30101, 3}}});
  Calendar calendar;
  int monday = int(calendar.StartOfWeek(calendar.WeekOf(server::Now())));
  // Day 0 is Monday and day 5 Saturday. The extra 13 equals what 30101 gives on its own, so the
  // sum is doubled.
  for (auto [day, extra] : {std::pair(0, 0), std::pair(5, 13)}) {
    server::TurnClock clock(monday + day * kDay + kHour - server::Now());
    // -1 means no answer yet. 0 is a real answer on weekdays and can't serve as the mark.
    int extraExp = -1;
    GSHttp::Instance()->Send(
        New<UL_villagecp_dungeon_updatedun>(1, 30101, 1, "", 0, 0),
        [&](GameCmdContext& ctx) { extraExp = ctx.response["record"][0]["actExp"].AsInt(); });
    WaitForAnswer([&] { return extraExp >= 0; });
    EXPECT_EQ(extraExp, extra) << "day " << day;
  }
}

TEST_F(DungeonTest, CandiesDropWhileTheirDaysLast) {
  SignIn();
  Calendar calendar;
  int monday = int(calendar.StartOfWeek(calendar.WeekOf(server::Now()) + 1));
  for (auto [day, drops] : {std::pair(0, false), {2, true}, {3, true}, {4, false}}) {
    constexpr int kAhead = 10;  // the client's clock, a little
    // Stands ten seconds before the day begins. For day 2 that is still Tuesday, 23:59:50, and the
    // candies must already be there; for day 4 they must already be gone.
    server::TurnClock clock(monday + day * kDay - kAhead - server::Now());
    bool done = false;
    GSHttp::Instance()->Send(New<UL_manor_index_refreshByDay>(), [&](GameCmdContext&) { done = true; });
    WaitForAnswer([&] { return done; });
    EXPECT_EQ(bool(Me().myDungeon->Activity), drops) << day;
  }
}

TEST_F(DungeonTest, AllStarsOfAnAreaPayOnce) {
  Stars all;
  for (int id = 30101; id <= 30108; ++id) all.push_back({id, 3});
  Prepare(30201, {all, {}});
  DunAreaNewUI& area = OpenArea(301);
  // A reference into the client's score, so that one star can be taken away and given back. With
  // 23 of 24 the reward is not due. It must not be used after a Reload.
  int& last = Me().GetMyDungeonScores_Ex(0).Get(30108)->score;
  last = 2;
  EXPECT_EQ(DunAreaNewUI::GetStarReward(301, 0), DunAreaNewUI::StarReward::NotYet);
  last = 3;
  int diamonds = Me().FBMoney;
  Tap("DunAreaNewUI/星星数量/reward/领体力可以领");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, diamonds + 20);
  Wait(2);
  Tap("DunAreaNewUI/星星数量/reward/领取体力已领取");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "已经领过了");
  Wait(2);
  Tap("DunAreaNewUI/难度");
  Frames(2);
  SavePicture("dungeon_difficulty");
  area.DropdownClick(1);
  Frames(3);
  EXPECT_EQ(area.stars->GetText(), "0/24");
  Reload();
  EXPECT_TRUE(Me().MyDungeonStar3Rewards_PT_EX().Contains(301));
}

TEST_F(DungeonTest, ThingsAreFoundWhereTheyDrop) {
  constexpr int kCandy = 905;
  Prepare(30103, {{{30101, 3}, {30102, 3}}, {{30101, 3}, {30102, 2}}});
  ShowDropSources(kCandy, 5, {});
  auto& sources = *AwaitPanel<DunDropStuffUI>();
  SavePicture("dungeon_drops");
  EXPECT_EQ(Reads("DunDropStuffUI"),
            "掉落副本|1. 小鸡草坡|8|挑战|精英|2. 原野入口|8|挑战|精英|3. 原野入口|10|挑战|传奇");
  ASSERT_EQ(sources.dataSource.Count(), 3);
  // The easier difficulty comes first, and within it the later dungeon. 30103 is missing because
  // it isn't won at difficulty 0, and 30102 at difficulty 2 because 30101 has no star there.
  const std::pair<int, int> expected[] = {{30102, 1}, {30101, 1}, {30101, 2}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(sources.dataSource[i]->dunSeed->DunId, expected[i].first) << i;
    EXPECT_EQ(sources.dataSource[i]->DunDiff(), expected[i].second) << i;
  }
  Prepare(30101);
  sources.SetData(801, 5, {});
  Frames(2);
  EXPECT_EQ(sources.dataSource.Count(), 0);
  // With nothing won the list is empty, and the tip names the dungeon and the difficulty instead.
  EXPECT_EQ(sources.text_tips->GetText(), "“原野入口”会掉落青苔草，普通难度就有");
}

TEST_F(DungeonTest, AFightBeginsWhereThingsDrop) {
  // Level 60 lets the pets win at difficulty 1. That is the one source open: difficulty 2 waits
  // for a star there, and 30102 is not in the open set.
  Prepare(30101, {{{30101, 3}}}, 60);
  ShowDropSources(905, 5, {});
  auto& sources = *AwaitPanel<DunDropStuffUI>();
  int held = Me().GetStuffCount(905);
  ASSERT_EQ(sources.dataSource.Count(), 1);
  EXPECT_EQ(sources.dataSource[0]->score, 0);
  Tap(In("DunDropStuffUI", "Btn战斗"));
  AwaitPanel<Buzhen>();
  ASSERT_TRUE(WatchFight().cfg->IsWin());
  LeaveFight();
  EXPECT_TRUE(Sees("DunDropStuffUI"));
  EXPECT_GT(sources.dataSource[0]->score, 0);
  // A win need not drop the candy, so an unchanged count is accepted.
  EXPECT_GE(Me().GetStuffCount(905), held);
  SavePicture("dungeon_drops_won");
  Tap("DunDropStuffUI/窗口/关");
  WaitUntil([&] { return !TryFind("DunDropStuffUI"); });
}

// From the formation before a fight, by way of a pet and what it lacks, to the one before another fight.
TEST_F(DungeonTest, AFormationArrangedFurtherInIsNotOverwritten) {
  Prepare(30101, {{{30101, 3}}});
  OpenArea(301);
  Visit(30101);
  Ptr<Buzhen> first = Panels()->GetBelow<Buzhen>();
  OpenPanel<PetInfo>("PetInfo");
  ShowDropSources(905, 5, {});
  AwaitPanel<DunDropStuffUI>();
  Tap(In("DunDropStuffUI", "Btn战斗"));
  Ptr<Buzhen> second = AwaitPanel<Buzhen>();
  // Two windows of the same name must exist now, or the rest would test one window against itself.
  ASSERT_NE(first, second);
  second->ChangePet_下阵(second->buzhenItems[0]->pet);
  // Written down before the window closes, since its places are gone afterwards.
  std::string arranged = WriteFormation(second->buzhenItems).str();
  // Goes through the window's own object, because a path beginning with the name could find the
  // other one.
  Tap(second->Owner().Find("副本/UI_按钮_关闭2"));
  WaitUntil([&] { return !second; });
  Wait(0.6f);
  Tap("DunDropStuffUI/窗口/关");
  Wait(0.6f);
  Tap(In("PetInfo", "UI_按钮_关闭2"));
  WaitUntil([&] { return first->IsActive(); });
  Wait(0.6f);
  // The pet taken out further in shows as idle here, so the first window has taken over the new
  // formation. Closing it must not write its old one back.
  EXPECT_EQ(first->idleMonsters.Count(), 1);
  Tap(first->Owner().Find("副本/UI_按钮_关闭2"));
  WaitUntil([&] { return !first; });
  EXPECT_EQ(Me().GetFormation({}).str(), arranged);
}

TEST_F(DungeonTest, ALostFightCostsNothing) {
  Stars before;
  for (int id = 30101; id < 30108; ++id) before.push_back({id, 1});
  Prepare(30108, {before});
  ChangePlayer([](BonDocument player) {
    // Level 1 pets against the eighth dungeon make sure of the defeat. Prepare had raised them to
    // 30.
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 1);
  });
  Reload();
  auto task = New<TaskCondition_Dungeon>("30108", 0);  // scrolls to it
  // Given a task, the map goes on to the area by itself, so the window waited for is not the one
  // named.
  auto& area = *OpenPanel<DunAreaNewUI>("DunWorldMapUI", Argument(task.Get()));
  int mana = Me().mana, exp = Me().levelExp;
  Visit(30108);
  ASSERT_FALSE(WatchFight().cfg->IsWin());
  LeaveFight();
  Wait(1);
  EXPECT_TRUE(Sees("DunAreaNewUI"));
  EXPECT_TRUE(Sees("30108")) << "the list stands where he left it";
  EXPECT_EQ(area.stars->GetText(), "7/24");
  EXPECT_EQ(Me().mana, mana);
  EXPECT_EQ(Me().levelExp, exp);
  Reload();
  EXPECT_EQ(Me().mana, mana);
  Ref<TD_DungeonScore> kept = Me().GetMyDungeonScores_Ex(0).Get(30108);
  // No entry and an entry without stars both mean that the dungeon is not won.
  EXPECT_TRUE(!kept || kept->score == 0);
}

TEST_F(DungeonTest, ATaskLeadsToItsDungeon) {
  Prepare(30205, {{{30205, 3}}, {{30108, 1}}});
  auto task = New<TaskCondition_Dungeon>("30205,30206", 1);
  auto& area = *OpenPanel<DunAreaNewUI>("DunWorldMapUI", Argument(task.Get()));
  SavePicture("dungeon_task");
  EXPECT_EQ(area.areaName->GetText(), "迷雾森林");
  EXPECT_EQ(area.dropdown->Value(), 1);
  // Rows count from 0, so 30205 is at index 4.
  EXPECT_TRUE(area.datas_精英副本[4]->isTarget);
  EXPECT_TRUE(Sees("30205")) << "scrolled to";
  auto leader = New<TaskCondition_Dungeon>("30208", 1);
  EXPECT_EQ(DungeonForTask(leader, 0), 30205) << "the way to one that is locked";
  auto hunt = New<TaskCondition_Monster>(ConditionNumbers("30102|10102|7"));
  // Seven monsters at two a run take four runs, 7 / 2 rounded up. The condition below counts no
  // monsters and gets the 5 passed in.
  EXPECT_EQ(RunsForTask(hunt, 0, 5), 4) << "two of them in each run";
  EXPECT_EQ(RunsForTask(task, 0, 5), 5);
}

TEST_F(DungeonTest, AfterASweepTheListGoesToTheNextTarget) {
  Stars all;
  for (int id = 30101; id <= 30108; ++id) all.push_back({id, 3});
  Prepare(30108, {all});
  auto task = New<TaskCondition_Dungeon>("30101,30108", 0);
  OpenPanel<DunAreaNewUI>("DunWorldMapUI", Argument(task.Get()));
  // The last dungeon must be out of sight at first, or seeing it later would prove nothing.
  EXPECT_FALSE(Sees("30108"));
  Visit(30101);
  Tap("Buzhen/副本/button_扫荡");
  WaitForServer();
  // This condition belongs to no accepted task, so the test reports the win itself. It does so
  // before the windows close, for the list picks its next target on the way back.
  task->Dungeon(30101, true, 0);
  auto& result = *AwaitPanel<Buzhen_DunSweepResultUI>();
  WaitUntil([&] { return !result.扫荡阻挡块->IsActiveSelf(); });
  Wait(0.3f);
  Tap("Buzhen_DunSweepResultUI/窗口/UI_按钮_绿l");
  Wait(0.5f);
  Tap("Buzhen/副本/UI_按钮_关闭2");
  WaitUntil([&] { return !TryFind("Buzhen"); });
  Wait(0.5f);
  SavePicture("dungeon_next_target");
  EXPECT_TRUE(Sees("30108"));
  Get<DunAreaNewUI>("DunAreaNewUI")->dropdown->SetValue(1);
  Wait(0.2f);
  EXPECT_TRUE(Sees("30101")) << "another difficulty begins with its first one";
}

// The main screen is off meanwhile.
TEST_F(DungeonTest, StaminaGrowsOnTheMap) {
  Prepare(30101);
  OpenPanel<DunWorldMapUI>("DunWorldMapUI");
  Me().mana = 3;
  // One second short of a full pause, so nothing may grow yet. Taking off that second below
  // completes it.
  Me().manaLastGetDate = MainData::ServerTimeInt() - MainData::sd_allseeds2->manaSetting->spaceTime + 1;
  Wait(0.1f);
  EXPECT_EQ(Me().mana, 3);
  Me().manaLastGetDate -= 1;
  // With the server silent, the growth has to come from the client's own reckoning.
  WhileSilent([&] { Wait(0.1f); });
  EXPECT_EQ(Me().mana, 4);
}

TEST_F(DungeonTest, TheScreensCloseOnceTheTaskIsDone) {
  ChangePlayer([](BonDocument player) { player.Set("vipLevel", 1); });
  Prepare(30101, {{{30101, 1}}});
  auto task = New<TaskCondition_Dungeon>("30101", 0);
  OpenPanel<DunAreaNewUI>("DunWorldMapUI", Argument(task.Get()));
  Visit(30101);
  Ref<FightConfig> fight = WatchFight().cfg;
  ASSERT_TRUE(fight->IsWin());
  // The opposite of a first visit: a star is already won and the player has a VIP level, so the
  // fight may be skipped.
  EXPECT_TRUE(fight->canSkipFight);
  // Must come before the fight is left, since the screens decide then whether the task still needs
  // them.
  task->Dungeon(30101, true, 0);
  LeaveFight();
  Wait(0.5f);
  for (const char* screen : {"DunAreaNewUI", "DunWorldMapUI", "Buzhen"})
    EXPECT_FALSE(TryFind(screen)) << screen;
}

TEST_F(DungeonTest, TheResultShowsStarsAndDropsOrAHint) {
  SignIn();
  auto config = New<FightConfig>();
  config->report = New<FightReport>(BonDocument());
  config->report->win = true;
  config->report->score = 2;
  config->record = New<TD_DunFightRecord>();
  config->record->YueLi = 30;
  config->record->giftStuff = {{801, 1}, {802, 2}, {803, 3}, {804, 4}};
  auto* won = Open<DunFightResultUI>("UI/Fight/DunFightResultUI.prefab");
  won->SetData(config, {}, {});
  Frames(3);
  SavePicture("dungeon_result");
  // Two stars won: the first two are lit and the third is not.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(won->stars->Child(i)->Get<Selectable>()->interactable, i < 2) << i;
  // The 30 and four kinds of stuff make five entries, of which this row holds four.
  ASSERT_EQ(won->drops1->dataSource.Count(), 4);
  EXPECT_EQ(TextOf("drops1/content"), "30") << "crystals come first";
  Me().curGuideMID = 60017;
  // The same config serves both windows, so the checks on the won one have to be finished by here.
  config->report->win = false;
  auto* lost = Open<DunFightResultUI>("UI/Fight/DunFightResultUI.prefab");
  lost->SetData(config, {}, {});
  Frames(2);
  SavePicture("dungeon_lost");
  EXPECT_EQ(lost->failedTip->GetText(), "小提示：喂养怪兽，让它们升级");
}

TEST_F(DungeonTest, TheEarlierFormListsOrdinaryDungeonsAndHeroes) {
  Prepare(30104, {{{30101, 3}}});
  Me().preOpenFuBens().insert(30105);
  DunAreaUI::ShowAsync({}, 301, 30102, 5);
  auto& screen = *AwaitPanel<DunAreaUI>();
  SavePicture("dungeon_old_area");
  // Four open dungeons and 30105, which is about to open, make five rows. The fifth is listed but
  // locked.
  ASSERT_EQ(screen.ptDuns->dataSource.Count(), 5);
  EXPECT_EQ(screen.jyDuns->dataSource.Count(), 0);
  EXPECT_TRUE(static_cast<DunArearDunItemData*>(screen.ptDuns->dataSource[4])->isLock);
}

}  // namespace
}  // namespace game
